import type { RestCalls } from '../restCalls'

/**
 * Every REST call that the server answers, and with it the address map that clients get.
 * A module file exports its calls (`export const sales: RestCalls = { 'sales/additemRestApi': { … } }`)
 * and is added here.
 */
export const restCalls: RestCalls = {}

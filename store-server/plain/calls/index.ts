/** All that a client may ask of any store server. */
import type { PromisedCalls } from '../promises'
import { link } from './link'
import { sales } from './sales'

export const promisedCalls: PromisedCalls = { ...link, ...sales }

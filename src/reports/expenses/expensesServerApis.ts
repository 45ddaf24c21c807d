/*
 * Lists the expense requests, each with its method and path, and has `restClient` make the
 * callable functions from that list. The client's type is derived from the same list, so an entry
 * added there is callable and typed at once.
 */
import { call, restClient, wholeReply, type RestClient } from '../../common/restClient'
import type { Services } from '../../core/services'

export interface ExpenseTotals {
  count: number
  total: number
}

/**
 * A refused call rejects with an object that has the `status`.
 */
const whole = { fails: wholeReply }

const calls = {
  /** `categoryReport` is by the id of the category's document. */
  getExpensesForCatArr: call<object, { categoryReport: Record<string, ExpenseTotals>; summary: ExpenseTotals }>(
    'GET',
    'expenses/getExpensesForCatArr',
    whole
  ),
  getExpenses: call<object, unknown>('GET', 'expenses/getExpenses', whole),
  saveExpense: call<object, unknown>('PUT', 'expenses/saveExpense', whole),
  saveExpenseCategory: call<object, unknown>('PUT', 'expenses/saveExpenseCategory', whole)
}

export type ExpensesServerApis = RestClient<typeof calls>

export function expensesServerApis(services: Services): ExpensesServerApis {
  return restClient(services, calls)
}

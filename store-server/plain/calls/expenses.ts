/*
 * Describes what is sent and answered for expenses: the report by category in detail, while the
 * listing and both saves take anything.
 */
import { any, digits, fields, map, optional, record, text, unread, type PromisedCalls } from '../promises'

/**
 * One shape for each category's entry and for the summary.
 */
const totals = record(fields('count total'))

export const expenses: PromisedCalls = {
  /** By the id of the category's document. */
  'GET expenses/getExpensesForCatArr': [
    { categoryIdArr: optional(any), startDate: digits, endDate: digits, bIncludeChildren: text },
    record({ categoryReport: map(totals), summary: totals })
  ],
  'GET expenses/getExpenses': [any, any],
  'PUT expenses/saveExpense': [any, unread],
  'PUT expenses/saveExpenseCategory': [any, unread]
}

/*
 * Keeps the expenses of a shop and their categories, and adds them up for reports. Expenses are
 * stored as type `ex` and point by `categoryId` to categories of type `exc`. Both reports read
 * through `expensesOf`, so they agree on what belongs to a period, and both kinds of entry are
 * written by `save`.
 */
import { z } from 'zod'
import type { StoredDocument } from '../documents'
import * as field from '../fields'
import { refuse } from '../refusal'
import { restCall, type CallContext, type RestCalls } from '../restCalls'
import { sum } from '../../src/common/numbers/rounding'
import { roundingOf } from '../sales/openSale/saleAnswer'

/**
 * The amounts are summed with the rounding from the shop's settings, not stored as totals anywhere
 * here.
 */
interface Expense extends StoredDocument {
  categoryId: number
  amount: number
  /** In ms. */
  date: number
}

/**
 * Both ends may be left out: the period then begins at 0 and has no end.
 */
const period = z.object({ startDate: field.orElse(field.time, 0), endDate: field.optional(field.time) })
/** Without an id the entry is a new one. */
const entry = z.object({ id: field.optional(field.id) })

export const expenses: RestCalls = {
  'expenses/getExpenses': restCall({
    verb: 'get',
    right: 'reports.view',
    onlyReads: true,
    input: period,
    answer: expensesOf
  }),

  'expenses/getExpensesForCatArr': restCall({
    verb: 'get',
    right: 'reports.view',
    onlyReads: true,
    // A query has a list of one as a single value, and an empty one, which means all, not at all.
    input: period.extend({ categoryIdArr: z.preprocess(ids => [ids ?? []].flat(), z.array(field.id)) }),
    async answer(context, { categoryIdArr, ...days }) {
      // An empty list asks for all categories. With [2, 5], only the ids 2 and 5 pass.
      const isAsked = (id: number) => categoryIdArr.length === 0 || categoryIdArr.includes(id)
      const spent = (await expensesOf(context, days)).filter(({ categoryId }) => isAsked(categoryId))
      // Used for each category and for the whole, so count and rounding follow the same rule in
      // both.
      const totals = (list: Expense[]) => ({
        count: list.length,
        total: sum(
          list.map(({ amount }) => amount),
          roundingOf(context.settings)
        )
      })
      const categories = (await context.maindb.list<StoredDocument & { id: number }>('exc')).filter(({ id }) =>
        isAsked(id)
      )
      // Goes through the categories, not the expenses, so a category without expenses still
      // appears, with a count of 0.
      const byCategory = categories.map(
        ({ _id, id }) => [_id, totals(spent.filter(({ categoryId }) => categoryId === id))] as const
      )
      // The summary is added up from the expenses themselves. An expense whose category is not
      // listed therefore counts here, though it has no line of its own.
      return { categoryReport: Object.fromEntries(byCategory), summary: totals(spent) }
    }
  }),

  'expenses/saveExpense': restCall({
    verb: 'put',
    right: 'reports.view',
    input: entry.extend({ categoryId: field.id, amount: field.money, date: field.time }),
    async answer(context, expense) {
      // Otherwise the expense would have no category to appear under in the report.
      if (!(await context.maindb.get(`exc_${expense.categoryId}`))) refuse('There is no such category of expenses.')
      return save(context, 'ex', expense)
    }
  }),

  'expenses/saveExpenseCategory': restCall({
    verb: 'put',
    right: 'reports.view',
    input: entry.extend({ name: field.filledText('The category needs a name.') }),
    answer: (context, category) => save(context, 'exc', category)
  })
}

/**
 * Both ends belong to the period: with 1000 to 2000, expenses dated 1000 and 2000 are included.
 */
async function expensesOf({ maindb }: CallContext, { startDate, endDate = Infinity }: z.output<typeof period>) {
  return (await maindb.list<Expense>('ex')).filter(({ date }) => date >= startDate && date <= endDate)
}

async function save({ maindb }: CallContext, type: string, fields: { id?: number }) {
  // An id that is sent must exist, so a client can't choose the number of a new entry.
  if (fields.id && !(await maindb.get(`${type}_${fields.id}`))) refuse('This entry is not there any more.')
  // Without an id the next number of the type is taken. If that is 5, an expense becomes `ex_5`
  // with the id 5.
  const id = fields.id || (await maindb.nextNumber(type))
  // Built from the sent fields alone, with `id` and `_id` last so that they always match.
  const document = { ...fields, id, _id: `${type}_${id}` }
  maindb.put(document)
  return document
}

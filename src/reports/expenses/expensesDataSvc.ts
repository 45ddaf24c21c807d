/** @unused The shop's expense categories, each with what was spent on it in the financial year. */
import dayjs from 'dayjs'
import { reactive } from 'vue'
import type { Services } from '../../core/services'
import type { PouchDbItem } from '../../store-link/databases/documentCollection'
import type { StoredDocument } from '../../store-link/databases/storedDocument'
import type { ExpenseTotals } from './expensesServerApis'

/** It has totals from the first answer after its last change on. */
export type ExpenseCategory = StoredDocument & Partial<ExpenseTotals> & { orderStatus?: string }

export interface FinancialYear {
  startDate: Date
  /** The beginning of its last day. */
  endDate: Date
  includeAllSubCategories: boolean
}

export interface ExpensesDataSvc {
  getAllDocs(): readonly PouchDbItem<ExpenseCategory>[]
  getDocById(id: number): ExpenseCategory | undefined
  getDocByCouchId(documentId: string): ExpenseCategory | undefined
  /** Later totals are of this year. */
  getCurrentSessionYear(): FinancialYear
  getSummary(): Partial<ExpenseTotals>
  /** Asks for the totals, once it has been quiet for a second. */
  fillExpenses(): void
}

const QUIET_MS = 1000
const APRIL = 3

export function expensesDataSvc(services: Services): ExpensesDataSvc {
  const { appLifetime, expensesServerApis, pouchChangesEventHelper, pouchPreChangesHelper } = services
  const categories = pouchChangesEventHelper.initCollection2<ExpenseCategory>('exc', {
    pop: ({ orderStatus }) => orderStatus === 'completed'
  })
  const summary = reactive<Partial<ExpenseTotals>>({})
  let currentFinYearDuration = financialYear()
  let timer: ReturnType<typeof setTimeout> | undefined
  let isAsking = false

  function fillExpenses(): void {
    clearTimeout(timer)
    timer = setTimeout(() => (isAsking ? fillExpenses() : void askTotals()), QUIET_MS)
  }

  async function askTotals(): Promise<void> {
    const { startDate, endDate, includeAllSubCategories: bIncludeChildren } = currentFinYearDuration
    const query = { categoryIdArr: [], startDate: String(+startDate), endDate: String(+endDate), bIncludeChildren }
    isAsking = true
    // Nobody waits for it: the earlier totals stay, and the next change asks again.
    const answer = await expensesServerApis.getExpensesForCatArr(query).catch(() => undefined)
    isAsking = false
    if (!answer) return
    for (const [id, { count, total }] of Object.entries(answer.categoryReport))
      Object.assign(categories.get(id) ?? {}, { count, total })
    Object.assign(summary, { count: answer.summary.count, total: answer.summary.total })
    categories.raiseVersion()
  }

  pouchPreChangesHelper.listenToMainDBChanges('ex', {
    handle: fillExpenses,
    reset() {
      // A call to the shop that was left never ends.
      isAsking = false
      Object.assign(summary, { count: undefined, total: undefined })
    }
  })
  appLifetime.onStop(() => clearTimeout(timer))

  return {
    getAllDocs: () => categories.list,
    getDocById: id => categories.get(`exc_${id}`),
    getDocByCouchId: id => categories.get(id),
    getCurrentSessionYear: () => (currentFinYearDuration = financialYear()),
    getSummary: () => summary,
    fillExpenses
  }
}

function financialYear(): FinancialYear {
  const year = dayjs().subtract(APRIL, 'month').year()
  return { startDate: new Date(year, APRIL, 1), endDate: new Date(year + 1, APRIL, 0), includeAllSubCategories: true }
}

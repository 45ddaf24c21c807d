/** The screens of returns and receivables among the sales that `fillSales` has stored, up to the rows that they draw. */
import { reactive } from 'vue'
import {
  creditReceivableReportCntrlr,
  type CreditReportScreen
} from '../../../../src/credit/creditReceivableReportCntrlr'
import { billFigures } from '../../../../src/credit/kit/viewElements'
import { SalesReturnsCntrlr, type ReturnScreen } from '../../../../src/returns/returnControllers'
import { measured, services } from './measures'

/**
 * Work may be synchronous or return a promise, since await takes both. An error in it passes
 * through, so a failed step never yields a time.
 */
async function timeOf(work: () => unknown): Promise<number> {
  const start = performance.now()
  await work()
  return performance.now() - start
}

/** The longest time from Enter to the lines. */
export async function findInvoices(numbers: number[]): Promise<number> {
  const screen = reactive({}) as ReturnScreen
  SalesReturnsCntrlr(screen, services)
  const times: number[] = []
  for (const number of numbers) {
    times.push(await timeOf(() => screen.getSaleDataByIdFunc(number, true)))
    // A number that is not found would count as a quick answer, so it ends the run instead.
    if (screen.salesIdNotFound) throw new Error(screen.salesIdNotFound)
  }
  return Math.max(...times)
}

const TYPED = ['r', 'ra', 'rao', '9', '98', 'b', 'biscuit', 'nobody']

export async function openReceivables() {
  const screen = reactive({}) as CreditReportScreen
  const opening = await timeOf(async () => {
    creditReceivableReportCntrlr(screen, services)
    // The controller goes on adding rows after it has returned. Each turn gives the event loop a
    // chance to run that work, and opening ends when the flag is cleared.
    while (screen.elementAddCall) await new Promise(resolve => setTimeout(resolve))
  })
  const rows = screen.shownDetails
  const keys = rows.flatMap(({ pendingTransactions }) => pendingTransactions.map(bill => billFigures(bill).id))
  const maindb = services.tendrikPouchSvc.getThisLocalPouchDB('maindb')!
  const { time: byId } = await measured(() => maindb.allDocs({ keys, include_docs: true }))

  const [key, plainKey] = [[0], [0]]
  for (const text of TYPED) {
    // The rows are read inside the timed work, so that whatever filtering the new text sets off is
    // counted with the key.
    key.push(await timeOf(() => ((screen.creditSearchObj.creditSearch = text), screen.shownDetails)))
    plainKey.push(await timeOf(() => rows.filter(row => holds(row, text))))
  }
  return { bills: keys.length, opening, byId, key: Math.max(...key), plainKey: Math.max(...plainKey) }
}

/**
 * Goes down through objects and arrays to the plain values and compares them as lower-case text,
 * so the text must be lower case itself. The number 1980 holds "98"; null has no parts and holds
 * nothing.
 */
function holds(value: unknown, text: string): boolean {
  if (typeof value === 'object') return Object.values(value ?? {}).some(part => holds(part, text))
  return `${value as string}`.toLowerCase().includes(text)
}

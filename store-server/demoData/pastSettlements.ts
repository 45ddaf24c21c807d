/** What happened to past sales or purchases afterwards, booked by the same rules as at the counter. */
import type { StoredDocument } from '../documents'
import { openCredit } from '../../src/transactions/money/settlement'
import { roundingOf } from '../sales/openSale/saleAnswer'
import type { Books } from '../sales/storedSale/bookSale'
import { completeReturn } from '../settlements/completeReturn'
import { payCredit } from '../settlements/payCredit'
import { returnedLines, type AskedLine } from '../settlements/returnedLines'
import { storedBill, type BillSide, type Fields, type StoredBill } from '../settlements/storedBill'
import { DAY_MS } from './dates'
import { employeeDocument } from './employees'
import { demoSettings } from './settings'

const REASONS = ['Packet was torn', 'Wrong size', 'Taken by mistake', 'Quality not as expected']
const PAID_SHARE = 0.4
const AN_HOUR_MS = DAY_MS / 24

const settings = demoSettings()
const round = roundingOf(settings)
const employee = employeeDocument(2, 'retail')

export interface PastSettlements {
  side: BillSide
  /** How many bills come, and of how many of them goods go back. */
  bills: number
  returns: number
  /** The number of the shop's last return. */
  after: number
  today: number
  /** The inventories and persons that are changed. */
  changed: Map<string, StoredDocument>
}

/** The bills again, with their returns. Of every second bill on credit a part has been paid. */
export async function* withSettlements(
  documents: AsyncIterable<StoredDocument> | Iterable<StoredDocument>,
  { side, bills, returns, after, today, changed }: PastSettlements
): AsyncGenerator<StoredDocument> {
  // Spreads the returns over the bills: 100 bills with 8 returns give 12, so bills 0, 12, up to 84
  // are chosen, and the cap on count.returns stops bill 96. With 0 returns that cap lets none
  // through.
  const billsForOneReturn = Math.max(1, Math.floor(bills / returns))
  const count = { bills: 0, returns: 0, onCredit: 0 }
  for await (const document of documents) {
    // Rejected bills pass unchanged and do not count towards the intervals.
    if ('bRejected' in document) {
      yield document
      continue
    }
    // Collects the bill and the new documents that booking puts beside it. A Map keeps insertion
    // order, so the bill is yielded before its return.
    const own = new Map([[document._id, document]])
    const books = booksOf(own, changed)
    const read = () => storedBill(books, side, Number(document._id.split('_')[1]))
    const bill = await read()
    const time = dayAfter(Number(bill.header[side.time]), today)

    if (count.bills++ % billsForOneReturn === 0 && count.returns < returns)
      await returnSome(books, side, bill, after + ++count.returns, time)
    // The counter moves only for bills with open credit, and the odd counts are paid. The bill is
    // read again because a return may just have lowered the debt.
    if (openCredit(bill, side) && count.onCredit++ % 2) await paySome(books, side, await read(), time)
    yield* own.values()
  }
}

/**
 * A bill from 18:00 yesterday would reach today with a full day added, so it is settled at 19:00
 * yesterday instead.
 */
const dayAfter = (time: number, today: number) => time + (time + DAY_MS < today ? DAY_MS : AN_HOUR_MS)

const booksOf = (own: Map<string, StoredDocument>, changed: Map<string, StoredDocument>): Books => ({
  get: async id => (own.get(id) ?? changed.get(id)) as never,
  // Shared documents stay in `changed`; whatever is not there yet goes to `own` and is yielded
  // with the bill.
  put: document => void (changed.has(document._id) ? changed : own).set(document._id, document)
})

const idOf = ({ document }: StoredBill, side: BillSide) => Number(document[side.id])

/**
 * One letter or digit in any of the three fields is enough; blank or missing fields do not count.
 */
const hasNumbers = ({ serialnumber = '', imeiNumbers = '', uniqueDetails = '' }: Fields) =>
  /\w/.test(serialnumber + imeiNumbers + uniqueDetails)

/** One of the first goods, against the debt where there is one. */
async function returnSome(books: Books, side: BillSide, bill: StoredBill, id: number, time: number): Promise<void> {
  const first = bill.lines.find(line => !hasNumbers(line))
  if (!first) return
  // Goods sold by the gram go back whole, others one at most: of 3 pieces 1 returns, of 0.5 kg the
  // 0.5.
  const quantity = Math.min(Number(first.quantity_purchased), first.unit === 'Gram' ? Infinity : 1)
  const items: AskedLine[] = [{ line: Number(first.line), unitId: Number(first.unitId), quantity }]
  const total = round(returnedLines(bill, side, items, settings)[0].money.total)
  // The debt is used only if it covers the whole return: with 50 owed and 80 returned, all 80 are
  // paid in cash.
  const payments = [{ payment_type: openCredit(bill, side) >= total ? side.credit : 'Cash', payment_amount: total }]
  const request = { parentId: idOf(bill, side), items, total, payments, comment: REASONS[id % REASONS.length] }
  await completeReturn(books, side, request, { id, time, employee, settings, appType: 'retail' })
}

async function paySome(books: Books, side: BillSide, bill: StoredBill, time: number): Promise<void> {
  // Whole amounts only: of 333 owed, 133 are paid. A debt below 2.5 gives 0 and no payment is
  // booked. The variable's name becomes the payment type in `payments`.
  const Cash = Math.floor(openCredit(bill, side) * PAID_SHARE)
  const personId = Number(bill.header[side.personId])
  if (Cash) await payCredit(books, side, { personId, billIds: [idOf(bill, side)], payments: { Cash }, settings, time })
}

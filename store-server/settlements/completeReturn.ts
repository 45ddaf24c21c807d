/** Goods come back from a customer, or go back to a supplier. */
import type { InventoryDocument, StockEntry, UniqueDetails } from '../documents'
import { bookMovement, stockOf, takeUnits } from '../items/stock'
import { refuse } from '../refusal'
import { shortText } from '../../src/common/numbers/money'
import { roundFinely } from '../../src/common/numbers/rounding'
import { refundOf } from '../../src/return-lookup/refundOf'
import { transformSaleDoc } from '../../src/transactions/documents/transformSaleDoc'
import { billDecimals } from '../../src/transactions/money/billDecimals'
import { creditIn, openCredit } from '../../src/transactions/money/settlement'
import { isMadeToOrder } from '../sales/openSale/openSale'
import { paidOf } from '../sales/openSale/payments'
import { roundingOf } from '../sales/openSale/saleAnswer'
import { isSameUnit } from '../sales/openSale/uniqueUnits'
import type { Books } from '../sales/storedSale/bookSale'
import { withChange } from '../sales/storedSale/saleDocument'
import type { SettingsDocument } from '../settings/defaultSettings'
import { returnDocument, type StoredReturn } from './returnDocument'
import { isLastReturn, returnedLines, type AskedLine, type ReturnedLine } from './returnedLines'
import { checkPaymentTypes, lowerBalance, storedBill, type BillSide, type StoredBill } from './storedBill'

/**
 * What the caller claims. `total` and `payments` are checked against the bill before anything is
 * booked.
 */
export interface ReturnRequest extends Pick<StoredReturn, 'parentId' | 'comment' | 'total' | 'payments'> {
  items: AskedLine[]
}

export interface ReturnBooking extends Pick<StoredReturn, 'id' | 'time' | 'employee'> {
  settings: SettingsDocument
  appType: string
}

/** Gives the lines that came back. */
export async function completeReturn(books: Books, side: BillSide, request: ReturnRequest, booking: ReturnBooking) {
  const bill = await storedBill(books, side, request.parentId)
  const lines = returnedLines(bill, side, request.items, booking.settings)
  checkTotal(request.total, lines, bill, booking.settings)
  const credit = checkedCredit(request, bill, side, booking.settings)
  // Credit is no money handed over: it lowers the person's balance instead, so it is left out of
  // the check of payment types.
  const money = request.payments.filter(({ payment_type }) => payment_type !== side.credit)
  checkPaymentTypes(money, booking.settings)

  const onCredit = credit ? [{ payment_type: side.credit, payment_amount: credit }] : []
  // With a total of 118 and 100 of it on credit, 18 remains to be settled in money, and the change
  // is worked out against that.
  const payments = [...onCredit, ...withChange(money, request.total - credit, roundFinely)]
  const made = { ...request, ...booking, lines, payments, prefix: prefixOf(side, booking.settings) }
  // One line after another, since two lines may be of the same item and each reads and puts that
  // item's inventory document.
  for (const line of lines) if (!isMadeToOrder(line.fields, booking)) await moveStock(books, side, line, made)
  await lowerBalance(books, `${side.person}_${bill.header[side.personId]}`, credit)
  // Works on a copy, because `bill.document` itself is stored further down.
  const digits = billDecimals(
    transformSaleDoc({ ...bill.document }, side.kind),
    booking.settings.numberFormat.decimalDigits
  )
  books.put(returnDocument(bill, side, made, digits))
  // Only now does the bill list this return; `returnDocument` above was still given it without.
  bill.document.mods = [...(bill.document.mods ?? []), booking.id]
  books.put(bill.document)
  return lines
}

const TO_WHOLE_NUMBERS = ['upward', 'downward', 'round']

function checkTotal(total: number, lines: ReturnedLine[], bill: StoredBill, settings: SettingsDocument): void {
  const worth = refundOf({
    worth: lines.reduce((all, { money }) => all + money.total, 0),
    bill,
    isLast: isLastReturn(bill, lines)
  })
  // The total may differ from the exact worth by less than one rounding step. For a worth of
  // 117.6, a total of 118 passes if the bill was rounded to whole numbers, but is refused at two
  // decimals, where the step is 0.01.
  const step = TO_WHOLE_NUMBERS.includes(bill.header.round_off_method)
    ? 1
    : 10 ** -Number(settings.numberFormat.decimalDigits)
  if (Math.abs(total - worth) >= step)
    refuse(
      `By the prices of the bill these goods come to ${shortText(roundingOf(settings)(worth), settings)}, not to ${shortText(total, settings)}.`
    )
}

function checkedCredit(
  { payments, total }: ReturnRequest,
  bill: StoredBill,
  side: BillSide,
  settings: SettingsDocument
): number {
  // Paying more than the total passes, as it leads to change: 120 for 118 gives -2 here.
  const due = roundFinely(total - paidOf(payments, roundFinely))
  if (due > 0) refuse(`The refund does not cover the return: ${shortText(due, settings)} is still due.`)
  const credit = creditIn(payments, side)
  // The check above lets this through, since too much credit also covers the total. The sum left
  // for money would then be negative.
  if (credit > total) refuse('More credit is given back than the return is worth.')
  const open = openCredit(bill, side)
  if (credit > open)
    refuse(
      open
        ? `Only ${shortText(open, settings)} of this ${side.kind} is still on credit.`
        : `Nothing of this ${side.kind} is on credit.`
    )
  return credit
}

function prefixOf({ kind }: BillSide, settings: SettingsDocument): string {
  const { invoiceCheckpointValue, invoiceCurrentCheckpoint, invoiceDefaultCheckpoint } = settings
  if (kind === 'purchase') return invoiceDefaultCheckpoint.recReturnPrefix
  // Compared as numbers, since both may have been stored as text. Without a matching run, or if
  // its prefix is empty, the default one is used.
  const run = invoiceCheckpointValue.find(({ value }) => Number(value) === Number(invoiceCurrentCheckpoint))
  return run?.sReturnPrefix || invoiceDefaultCheckpoint.sReturnPrefix
}

async function moveStock(books: Books, side: BillSide, line: ReturnedLine, made: StoredReturn): Promise<void> {
  const { item_id, stockKey, batchId, skuName, name } = line.fields
  const inventory = await books.get<InventoryDocument>(`inventory_${item_id}`)
  // An item without an inventory document has no stock to move, and the return goes on without it.
  if (!inventory) return
  // The sign gives the direction: 3 base units from a customer are booked as 3, and 3 to a
  // supplier as -3. The key holds the return and its line, so two lines of one item stay apart.
  bookMovement(
    inventory,
    { stockKey, batchId, skuName },
    {
      key: `${side.returnType}_${made.id}_${line.fields.line}`,
      quantity: side.kind === 'sale' ? line.inBaseUnits : -line.inBaseUnits,
      time: made.time,
      user: made.employee.name,
      comment: `${made.prefix}${made.id}`
    }
  )
  // Besides the quantity, units that are told apart one by one change too: they become available
  // again, or leave with the goods.
  if (side.kind === 'sale') offerAgain(stockOf(inventory, stockKey), line.units)
  else takeUnits(stockOf(inventory, stockKey), line.units, name)
  books.put(inventory)
}

function offerAgain({ uniqueDetails = {} }: StockEntry, units: UniqueDetails[]): void {
  for (const returned of units) {
    // Only a unit marked as sold can match. It loses that mark at once, so a second equal entry
    // cannot find it again. A returned unit that matches none is passed over.
    const unit = Object.values(uniqueDetails).find(({ sold, info }) => sold && isSameUnit(info, returned))
    if (unit) Object.assign(unit, { itemAvailable: true, sold: false })
  }
}

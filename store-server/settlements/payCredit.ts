/** A customer pays off sales, or the shop purchases. */
import { payable, shortText } from '../../src/common/numbers/money'
import { roundFinely, sum } from '../../src/common/numbers/rounding'
import { FORMS } from '../../src/transactions/documents/transactionForms'
import { openCredit } from '../../src/transactions/money/settlement'
import { refuse } from '../refusal'
import type { Payment } from '../sales/openSale/openSale'
import { paidOf } from '../sales/openSale/payments'
import type { Books } from '../sales/storedSale/bookSale'
import type { SettingsDocument } from '../settings/defaultSettings'
import { checkPaymentTypes, joined, lowerBalance, storedBill, type BillSide, type StoredBill } from './storedBill'

export interface CreditPayment {
  personId: number
  billIds: number[]
  /** Payment type to amount. */
  payments: Record<string, number>
  time: number
  settings: SettingsDocument
}

/** Settles the bills oldest first. */
export async function payCredit(books: Books, side: BillSide, payment: CreditPayment): Promise<void> {
  const { billIds, personId, settings, time } = payment
  const bills = await Promise.all([...new Set(billIds)].map(id => storedBill(books, side, id)))
  bills.sort((one, other) => Number(one.header[side.time]) - Number(other.header[side.time]))
  const payments = Object.entries(payment.payments).map(([payment_type, amount]) => ({
    payment_type,
    payment_amount: payable(amount, settings)
  }))
  check(bills, side, personId, payments, settings)

  const open = sum(
    bills.map(bill => openCredit(bill, side)),
    roundFinely
  )
  const [paid, due] = [paidOf(payments, roundFinely), payable(open, settings)]
  if (paid > due)
    refuse(due ? `Only ${shortText(due, settings)} of these bills is still open.` : 'These bills are paid.')
  if (paid === due) roundDebt(bills, side, paid - open)
  for (const { payment_type, payment_amount } of payments) {
    let rest = payment_amount
    for (const bill of bills) {
      const share = Math.min(rest, openCredit(bill, side))
      if (!share) continue
      changeDebt(bill, -share)
      bill.payments.push({ payment_type, payment_amount: share, date: time, dp: side.laterPayment })
      store(books, side, bill)
      rest = roundFinely(rest - share)
    }
  }
  await lowerBalance(books, `${side.person}_${personId}`, paid === due ? open : paid)
}

function check(
  bills: StoredBill[],
  side: BillSide,
  personId: number,
  payments: Payment[],
  settings: SettingsDocument
): void {
  if (!payments.length || payments.some(({ payment_amount }) => payment_amount <= 0))
    refuse('A payment must be above 0.')
  checkPaymentTypes(payments, settings)
  if (bills.some(({ header }) => Number(header[side.personId]) !== personId))
    refuse(`One of these bills is of another ${side.person}.`)
}

/**
 * An older bill may have more decimals than the shop takes money in. Who pays all that he reads has paid all, so the
 * largest debt changes by what is less than a coin.
 */
function roundDebt(bills: StoredBill[], side: BillSide, lessThanACoin: number): void {
  const [largest] = bills.toSorted((one, other) => openCredit(other, side) - openCredit(one, side))
  changeDebt(largest, lessThanACoin)
}

function changeDebt({ header }: StoredBill, change: number): void {
  header.pending_amount = String(roundFinely(Number(header.pending_amount) + change))
}

function store(books: Books, side: BillSide, { document, header, payments }: StoredBill): void {
  document[side.header] = joined(FORMS[side.type].headerFields, header)
  document.payments = JSON.stringify(payments)
  books.put(document)
}

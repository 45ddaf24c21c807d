/** A customer pays off sales, or the shop purchases. */
import { FORMS } from '../../src/transactions/documents/transactionForms'
import { openCredit } from '../../src/transactions/money/settlement'
import { refuse } from '../refusal'
import { roundFinely, sum } from '../../src/common/numbers/rounding'
import type { Books } from '../sales/storedSale/bookSale'
import { joined, lowerBalance, storedBill, type BillSide, type StoredBill } from './storedBill'

export interface CreditPayment {
  personId: number
  billIds: number[]
  /** Payment type to amount. */
  payments: Record<string, number>
  time: number
}

/** Settles the bills oldest first. */
export async function payCredit(books: Books, side: BillSide, payment: CreditPayment): Promise<void> {
  const bills = await Promise.all([...new Set(payment.billIds)].map(id => storedBill(books, side, id)))
  bills.sort((one, other) => Number(one.header[side.time]) - Number(other.header[side.time]))
  check(bills, side, payment)

  for (const [payment_type, amount] of Object.entries(payment.payments)) {
    let rest = amount
    for (const bill of bills) {
      const share = Math.min(rest, openCredit(bill, side))
      if (!share) continue
      bill.header.pending_amount = String(roundFinely(Number(bill.header.pending_amount) - share))
      bill.payments.push({ payment_type, payment_amount: share, date: payment.time, dp: side.laterPayment })
      store(books, side, bill)
      rest = roundFinely(rest - share)
    }
    await lowerBalance(books, `${side.person}_${payment.personId}`, amount)
  }
}

function check(bills: StoredBill[], side: BillSide, { personId, payments }: CreditPayment): void {
  const amounts = Object.values(payments)
  if (!amounts.length || amounts.some(amount => amount <= 0)) refuse('A payment must be above 0.')
  if (side.credit in payments) refuse("Credit can't be paid off on credit.")
  if (bills.some(({ header }) => Number(header[side.personId]) !== personId))
    refuse(`One of these bills is of another ${side.person}.`)
  const open = sum(
    bills.map(bill => openCredit(bill, side)),
    roundFinely
  )
  if (sum(amounts, roundFinely) > open)
    refuse(open ? `Only ${open} of these bills is still open.` : 'These bills are paid.')
}

function store(books: Books, side: BillSide, { document, header, payments }: StoredBill): void {
  document[side.header] = joined(FORMS[side.type].headerFields, header)
  document.payments = JSON.stringify(payments)
  books.put(document)
}

/** A customer pays off sales, or the shop purchases. */
import { FORMS } from '../../src/transactions/documents/transactionForms'
import { refuse } from '../refusal'
import { sum, type Round } from '../../src/common/numbers/rounding'
import type { Books } from '../sales/storedSale/bookSale'
import { joined, lowerBalance, openCredit, storedBill, type BillSide, type StoredBill } from './storedBill'

export interface CreditPayment {
  personId: number
  billIds: number[]
  /** Payment type to amount. */
  payments: Record<string, number>
  time: number
}

/** Settles the bills oldest first. */
export async function payCredit(books: Books, side: BillSide, payment: CreditPayment, round: Round): Promise<void> {
  const bills = await Promise.all([...new Set(payment.billIds)].map(id => storedBill(books, side, id)))
  bills.sort((one, other) => Number(one.header[side.time]) - Number(other.header[side.time]))
  check(bills, side, payment, round)

  for (const [payment_type, amount] of Object.entries(payment.payments)) {
    let rest = round(amount)
    for (const bill of bills) {
      const share = Math.min(rest, openCredit(bill, side, round))
      if (!share) continue
      bill.header.pending_amount = String(round(Number(bill.header.pending_amount) - share))
      bill.payments.push({ payment_type, payment_amount: share, date: payment.time, dp: side.laterPayment })
      store(books, side, bill)
      rest = round(rest - share)
    }
    await lowerBalance(books, `${side.person}_${payment.personId}`, round(amount), round)
  }
}

function check(bills: StoredBill[], side: BillSide, { personId, payments }: CreditPayment, round: Round): void {
  const amounts = Object.values(payments).map(round)
  if (!amounts.length || amounts.some(amount => amount <= 0)) refuse('A payment must be above 0.')
  if (side.credit in payments) refuse("Credit can't be paid off on credit.")
  if (bills.some(({ header }) => Number(header[side.personId]) !== personId))
    refuse(`One of these bills is of another ${side.person}.`)
  const open = sum(
    bills.map(bill => openCredit(bill, side, round)),
    round
  )
  if (sum(amounts, round) > open) refuse(open ? `Only ${open} of these bills is still open.` : 'These bills are paid.')
}

function store(books: Books, side: BillSide, { document, header, payments }: StoredBill): void {
  document[side.header] = joined(FORMS[side.type].headerFields, header)
  document.payments = JSON.stringify(payments)
  books.put(document)
}

/**
 * The payments of a refund or of a credit payment, which the device collects before it sends them: one row a type.
 * Nothing here is rounded to the shop's decimals, since those of an older bill may have been more.
 */
import { roundFinely } from '../common/numbers/rounding'
import type { Services } from '../core/services'
import { moneyTypes } from '../transactions/documents/creditPayments'

export interface PaymentRow {
  payment_type: string
  payment_amount: number
  /** Given with the first payment of the type. */
  ref_no?: string
}

export interface PaymentSums {
  /** Payment type to amount. */
  paymentList: Record<string, number>
  totalPaidAmount: number
  /** Below 0 when more was paid. */
  amount_due: number
}

export function withPayment(rows: readonly PaymentRow[], added: PaymentRow): PaymentRow[] {
  const before = rows.find(({ payment_type }) => payment_type === added.payment_type)
  const row = {
    ...(before ?? added),
    payment_amount: roundFinely((before?.payment_amount ?? 0) + added.payment_amount)
  }
  return before ? rows.map(other => (other === before ? row : other)) : [...rows, row]
}

export const withoutPayment = (rows: readonly PaymentRow[], type: string): PaymentRow[] =>
  rows.filter(({ payment_type }) => payment_type !== type)

export const amountOf = (rows: readonly PaymentRow[]) => rows.reduce((sum, row) => sum + Number(row.payment_amount), 0)

export function sumsOf(rows: readonly PaymentRow[], total: number): PaymentSums {
  return {
    paymentList: Object.fromEntries(rows.map(row => [row.payment_type, row.payment_amount])),
    totalPaidAmount: roundFinely(amountOf(rows)),
    amount_due: roundFinely(total - amountOf(rows))
  }
}

/** The shop's payment types, each under its own name. */
export const paymentOptionsOf = ({ appState }: Services, ...further: string[]): Record<string, string> =>
  Object.fromEntries([...moneyTypes(appState.ConfigurationsData), ...further].map(type => [type, type]))

export interface PaymentRowsKit extends PaymentSums {
  paymentsView: readonly PaymentRow[]
  /** The row whose reference is on show, or -1. */
  showIndex: number
  showRefNo(index: number): void
  /** Where `duplicatePaymentType` found its row. */
  duplicatePaymenTypeIndex: number | ''
  /** @unused */
  duplicatePaymentType(type: string): boolean
}

export function installPaymentRows(screen: PaymentRowsKit): void {
  screen.showIndex = -1
  screen.duplicatePaymenTypeIndex = ''
  screen.showRefNo = index => void (screen.showIndex = screen.showIndex === index ? -1 : index)
  screen.duplicatePaymentType = type => {
    const index = screen.paymentsView.findIndex(({ payment_type }) => payment_type === type)
    screen.duplicatePaymenTypeIndex = index < 0 ? '' : index
    return index >= 0
  }
}

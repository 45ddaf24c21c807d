/** How the return is paid back: in any of the shop's payment types, or against the credit of its bill. */
import { toRef } from 'vue'
import { presetType, usualPaymentType } from '../../cart/salesControllerCommonSvc/payments'
import { roundFinely } from '../../common/numbers/rounding'
import type { Services } from '../../core/services'
import {
  installPaymentRows,
  paymentOptionsOf,
  sumsOf,
  withoutPayment,
  withPayment,
  type PaymentRow,
  type PaymentRowsKit
} from '../../credit/paymentRows'
import type { FoundRecord } from '../../return-lookup/foundRecords'
import type { ReturnState } from '../../return-lookup/returnDataClass'
import { creditIn, openCredit } from '../../transactions/money/settlement'
import { settledBill } from '../returnSides'
import type { ReturnKit } from './salesReturnCommonCnt'

export interface RefundKit extends PaymentRowsKit {
  readonly paymentOptions: Record<string, string>
  /** Those that this bill can be refunded in: where it is paid there is no credit to give back. */
  readonly refundTypes: Record<string, string>
  /** What the payment block has chosen and typed. */
  payment: { payment_type: string }
  amount_tendered?: number
  ref_no?: string
  /** Of the bill's credit, what later payments, earlier returns and this refund have left. */
  readonly creditForThisSale: number
  /** True while the comment is locked, which is while something is due. */
  readonly EnableComment: boolean

  /** Presets the amount too. */
  setDefaultPaymentType(): string
  acceptPayment(type: string, amount?: number, reference?: string): void
  deletePayment(type: string): void
}

export function installRefund(screen: ReturnKit, services: Services, state: ReturnState): void {
  const { credit } = screen.side
  const rows = () => state.paymentData.paymentsViewTemp ?? []

  function updatePayment(changed: PaymentRow[]): void {
    state.paymentData = { ...sumsOf(changed, state.returnData.newCart?.total ?? 0), paymentsViewTemp: changed }
  }

  function creditLeft(found?: FoundRecord): number {
    if (!found) return 0
    return roundFinely(openCredit(settledBill(found), screen.side) - creditIn(rows(), screen.side))
  }

  function presetAmount(type: string): void {
    const most = type === credit ? screen.creditForThisSale : Infinity
    screen.amount_tendered = Math.max(0, Math.min(screen.amount_due, most)) || undefined
  }

  installPaymentRows(screen)
  Object.assign(screen, {
    paymentOptions: toRef(() => paymentOptionsOf(services, credit)),
    refundTypes: toRef(() => (screen.creditForThisSale > 0 ? screen.paymentOptions : paymentOptionsOf(services))),
    paymentsView: toRef(rows),
    paymentList: toRef(() => state.paymentData.paymentList),
    totalPaidAmount: toRef(() => state.paymentData.totalPaidAmount),
    amount_due: toRef(() => state.paymentData.amount_due),
    EnableComment: toRef(() => state.paymentData.amount_due > 0),
    creditForThisSale: toRef(() => creditLeft(state.returnData.resp[0]))
  })

  screen.payment = { payment_type: usualPaymentType(services) }

  /** What is owed for the bill goes first. */
  const usualType = () => (screen.creditForThisSale > 0 ? credit : 'Cash')

  screen.setDefaultPaymentType = () => {
    const inMoney = rows().filter(({ payment_type }) => payment_type !== credit)
    const type = presetType(screen.refundTypes, inMoney, usualType())
    presetAmount(type)
    return type
  }
  screen.acceptPayment = (payment_type, payment_amount = 0, ref_no) => {
    updatePayment(withPayment(rows(), { payment_type, payment_amount, ref_no }))
    if (payment_type === credit) screen.payment.payment_type = usualType()
    presetAmount(screen.payment.payment_type)
    screen.ref_no = undefined
  }
  screen.deletePayment = type => {
    updatePayment(withoutPayment(rows(), type))
    screen.payment.payment_type ||= screen.setDefaultPaymentType()
    presetAmount(screen.payment.payment_type)
    screen.showIndex = -1
    if (screen.EnableComment) screen.assignComment('')
  }
}

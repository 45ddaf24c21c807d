/** The money that is handed over. Each visit begins without any. */
import { toRef } from 'vue'
import { payable } from '../../common/numbers/money'
import type { Services } from '../../core/services'
import { installPaymentRows, sumsOf, withoutPayment, withPayment, type PaymentRowsKit } from '../paymentRows'
import type { PaymentsKit } from '../paymentsControllerCommonSvc'

export interface TenderKit extends PaymentRowsKit {
  /** An amount above `cap` is refused. */
  acceptPayment(type: string, amount: number, reference?: string, cap?: number): void
  deletePayment(type: string): void
}

export function installTender(screen: PaymentsKit, { appState }: Services): void {
  // Worked out from the rows and `payingAmount` at each read. The refs below are getters, so the
  // sums can't go stale and can't be assigned to.
  const sums = () => sumsOf(screen.paymentsView, screen.payingAmount)

  installPaymentRows(screen)
  Object.assign(screen, {
    paymentsView: [],
    paymentList: toRef(() => sums().paymentList),
    totalPaidAmount: toRef(() => sums().totalPaidAmount),
    amount_due: toRef(() => sums().amount_due)
  })

  // The cap is compared with the amount as typed, before `payable` changes it: with a cap of 50,
  // 50 passes and 60 is refused. A second payment of the same type is added to its row.
  screen.acceptPayment = (payment_type, payment_amount, ref_no, cap) => {
    if (cap !== undefined && payment_amount > cap) return screen.showAlertPopup('WARNING', aboveCap(cap))
    const inCoins = payable(payment_amount, appState.mergedConfigurationsData)
    screen.paymentsView = withPayment(screen.paymentsView, { payment_type, payment_amount: inCoins, ref_no })
  }
  screen.deletePayment = type => {
    screen.paymentsView = withoutPayment(screen.paymentsView, type)
    // The index may point to another row, or past the end, once a row is gone.
    screen.duplicatePaymenTypeIndex = ''
  }
}

const aboveCap = (cap: number) => [
  { bold: "Don't Enter More than  RS" },
  `${cap}\nNote: Amount Entered should be Less than or Equal to RS ${cap}`
]

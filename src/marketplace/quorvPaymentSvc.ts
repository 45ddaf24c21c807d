/** Asks a user of the marketplace to pay in its app, and reads what came of it. */
import type { MarketplaceOrder, MarketplacePayment } from '../common/dataSetGetSvc'
import type { Services } from '../core/services'
import type { MarketplaceReply } from './quorvCommonSvc/gateway'

type Order = Pick<MarketplaceOrder, 'quorvPaymentInfo'>

export interface QuorvPaymentSvc {
  /** The reply's `data` is the id of the payment. */
  initPayment(request: { quorvNumber?: string; amount?: number; orderId: string }): Promise<MarketplaceReply<string>>
  getPaymentInfo(quorvNumber: string, paymentId: string): Promise<MarketplaceReply<MarketplacePayment>>
  /** @unused */
  getPaymentInfoOfOrder(quorvNumber: string, orderId: string): Promise<MarketplaceReply<MarketplacePayment>>
  cancelPayment(paymentId?: string): Promise<MarketplaceReply>
  /** 0 unless it is paid. */
  getPaidAmountFromPayDoc(payment?: MarketplacePayment): number
  getPaymentInfoFromDoc(order?: Order): MarketplacePayment | undefined
  getPaidAmountFromOrderDoc(order?: Order): number
}

export const NUMBER_OR_AMOUNT_MISSING = 'Please Enter Quorv Number and Amount to Request Money'

/**
 * Throws after the popup, so nothing behind a call to it runs. Its callers here are async, which
 * makes the throw a rejected promise.
 */
export function refuseMissing({ quorvCommonSvc }: Services, text: string): never {
  quorvCommonSvc.showErrorPopup(text)
  throw 'Missing Param'
}

export function quorvPaymentSvc(services: Services): QuorvPaymentSvc {
  // Taken once, when this service is built, so `quorvCommonSvc` has to be available by then.
  const { callEndPoint } = services.quorvCommonSvc
  const members: QuorvPaymentSvc = {
    async initPayment({ quorvNumber, amount, orderId }) {
      // An amount of 0 counts as missing too, and no request goes out.
      if (!quorvNumber || !amount) refuseMissing(services, NUMBER_OR_AMOUNT_MISSING)
      return callEndPoint('initPaymentSeller', { quorvNumber, amount, orderId })
    },
    getPaymentInfo: (quorvNumber, paymentId) => callEndPoint('getPaymentInfo', { quorvNumber, paymentId }),
    getPaymentInfoOfOrder: (quorvNumber, orderId) => callEndPoint('getPaymentForOrder', { quorvNumber, orderId }),
    async cancelPayment(paymentId) {
      if (!paymentId) refuseMissing(services, 'Payment Id Not Given')
      return callEndPoint('cancelPaymentSeller', { paymentId })
    },
    // { status: 'SUCCESS', amount: 250 } gives 250. Any other status, a missing amount or no
    // payment at all gives 0.
    getPaidAmountFromPayDoc: payment => (payment?.status === 'SUCCESS' && payment.amount) || 0,
    // Tells two cases apart: without an order it throws at once, while an order without a payment
    // gives undefined.
    getPaymentInfoFromDoc(order) {
      if (!order) throw 'Invalid doc'
      return order.quorvPaymentInfo
    },
    // Follows from the two methods above: an order that has no payment yet counts as 0, but a
    // missing order throws instead of passing for unpaid.
    getPaidAmountFromOrderDoc: order => members.getPaidAmountFromPayDoc(members.getPaymentInfoFromDoc(order))
  }
  return members
}

/** @unused What users of the marketplace have ordered from the shop. */
import type { MarketplaceOrder } from '../common/dataSetGetSvc'
import { endOfDay, startOfDay } from '../common/numbers/dates'
import type { Services } from '../core/services'
import type { MarketplaceReply } from './quorvCommonSvc/gateway'

type Reply = Promise<MarketplaceReply>
type Day = Date | number | string

type BillingRecord = MarketplaceOrder &
  Record<'idWithoutPrefix' | 'customerName' | 'customerId' | 'quorvNumber' | 'mode', unknown>

export interface PurchaseOrderSvc {
  /** From the beginning of the one day to the end of the other. */
  getAllPurchaseOrders(request: { status?: string; startDate: Day; endDate: Day }): Reply
  getPurchaseOrderDetails(purchaseOrderId: string): Reply
  updateStatus(purchaseOrderId: string, status: string): Reply
  setPurchaseOrderStatusAndReference(purchaseOrderId: string, status: string, transactionId: string): Reply
  clearPurchaseOrderStatusAndReference(purchaseOrderId: string): Reply
  addCommentToPurchaseOrder(purchaseOrderId: string, comment: string): Reply
  /** What the sales screens take over from a row of the order list. */
  getPurchaseOrderDocForSaleScreenByViewElement(row: { id: string; value: unknown[] }): BillingRecord
  setCartProcessed(isProcessed: boolean): void
  isCartProcessed(): boolean
}

export function purchaseOrderSvc({ quorvCommonSvc: { callEndPoint } }: Services): PurchaseOrderSvc {
  let bCartProcessed = false
  return {
    getAllPurchaseOrders: ({ status, startDate, endDate }) =>
      callEndPoint('getAllPurchaseOrders', {
        status,
        startDate: startOfDay(startDate).getTime(),
        endDate: endOfDay(endDate).getTime()
      }),
    getPurchaseOrderDetails: purchaseOrderId => callEndPoint('getPurchaseOrderDetails', { purchaseOrderId }),
    updateStatus: (purchaseOrderId, status) => callEndPoint('updatePurchaseOrderStatus', { status, purchaseOrderId }),
    setPurchaseOrderStatusAndReference: (purchaseOrderId, status, transactionId) =>
      callEndPoint('setPurchaseOrderStatusAndReference', { status, purchaseOrderId, transactionId }),
    clearPurchaseOrderStatusAndReference: purchaseOrderId =>
      callEndPoint('clearPurchaseOrderStatusAndReference', { purchaseOrderId }),
    addCommentToPurchaseOrder: (purchaseOrderId, message) =>
      callEndPoint('addCommentToPurchaseOrder', { purchaseOrderId, message }),
    getPurchaseOrderDocForSaleScreenByViewElement({ id, value }) {
      const { 0: idWithoutPrefix, 2: customerId, 6: customerName, 7: mode, 10: quorvNumber, 12: paid } = value
      const quorvPaymentInfo = Number(paid) ? { status: 'SUCCESS', amount: Number(paid) } : {}
      return { _id: id, idWithoutPrefix, customerName, customerId, quorvNumber, mode, quorvPaymentInfo }
    },
    setCartProcessed: isProcessed => void (bCartProcessed = isProcessed),
    isCartProcessed: () => bCartProcessed
  }
}

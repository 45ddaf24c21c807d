/** @unused Scannables: what the marketplace keeps behind the shop's QR codes. */
import type { Services } from '../core/services'
import type { MarketplaceReply } from './quorvCommonSvc/gateway'
import { NUMBER_OR_AMOUNT_MISSING, refuseMissing } from './quorvPaymentSvc'

interface Scannable {
  quorvNumber?: string
  /** Who scans it is asked to pay the amount. */
  bRequestPay?: boolean
  amount?: number
  orderId?: string
  paymentId?: string
}

export interface QuorvScanSvc {
  addScannable(scannable: Scannable): Promise<MarketplaceReply>
  deleteScannable(scannableDocId: string): Promise<MarketplaceReply>
  /** The marketplace has no call for these two. */
  getAllScannables(): void
  getUnmappedScannables(): void
}

export function quorvScanSvc(services: Services): QuorvScanSvc {
  const { callEndPoint, getClientId } = services.quorvCommonSvc
  return {
    async addScannable({ quorvNumber, bRequestPay, amount, orderId, paymentId }) {
      if (bRequestPay && !amount) refuseMissing(services, NUMBER_OR_AMOUNT_MISSING)
      const scannable = { quorvNumber, bRequestPay, amount, clientId: getClientId(), orderId, paymentId }
      return callEndPoint('addScannableSeller', scannable)
    },
    deleteScannable: scannableDocId => callEndPoint('deleteScannableSeller', { scannableDocId }),
    getAllScannables() {},
    getUnmappedScannables() {}
  }
}

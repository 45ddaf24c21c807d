/** One invoice, as the marketplace takes it. */
import type { Services } from '../core/services'
import { base64Of } from '../exchange/base64'
import { marketplaceSettings, type MarketplaceReply } from './quorvCommonSvc/gateway'
import { shopInfo, type ShopInfo } from './shopInfo'

export interface InvoiceDetails {
  /** Of the PDF, which is named by its time in ms. */
  path?: string
  invoiceNumber?: string | number
  total?: number
  invoiceType?: string
  quorvId?: string
}

export interface UploadRecord extends Record<string, unknown> {
  /**
   * The file name of the PDF without its extension, as `timeOfPath` gives it; the same text also
   * stands as `time` in the invoice info.
   */
  invoiceId: string
}

export interface QuorvSalesSvc {
  getAPIParamFromData(details: InvoiceDetails): Promise<UploadRecord>
  /** @unused */
  submitInvoice(details: InvoiceDetails): Promise<MarketplaceReply>
  getShopInfo(): ShopInfo
  /** @unused Ends by itself after the `saleMappingTimeOut` of the settings. */
  setActiveMapping(isActive: boolean): void
  /** @unused */
  getActiveMapping(): boolean
  /** Of a number of any length. Empty when there is none, or the marketplace does not tell. */
  getNickNameOfQuorvUser(quorvNumber?: string | number): Promise<string>
}

/**
 * Takes what follows the last slash and drops the last extension: "bills/1700.pdf" gives "1700",
 * and "a.b.pdf" gives "a.b". Without a slash `lastIndexOf` is -1, so the slice starts at 0 and
 * keeps the whole text.
 */
export const timeOfPath = (path: string): string => path.slice(path.lastIndexOf('/') + 1).replace(/\.[^.]*$/, '')

export function quorvSalesSvc(services: Services): QuorvSalesSvc {
  const { APPCONFIG, appState, desktopShell } = services
  const { callEndPoint } = services.quorvCommonSvc
  // Shared by `setActiveMapping` and `getActiveMapping`; it lives as long as the service and is
  // not stored.
  let isMapping = false

  // Named so that `submitInvoice` can call its neighbours without `this`; the methods keep working
  // when they are taken off the object.
  const members: QuorvSalesSvc = {
    async getAPIParamFromData({ path, invoiceNumber, total, invoiceType, quorvId }) {
      // Rejects with a bare string, so a catcher finds no `message` on it. Nothing has been read
      // from disk yet.
      if (!path) throw 'Missing data'
      const time = timeOfPath(path)
      // The fallbacks use `||`, so an empty text or 0 counts as missing too: for "1700.pdf" with
      // invoice number '' the number becomes "1700".
      return {
        invoiceInfo: { invoiceNumber: invoiceNumber || time, time, total: total || 0 },
        items: [],
        invoiceId: time,
        type: invoiceType || 'sale',
        media: { data: base64Of(await desktopShell.readFile(path)), type: 'pdf' },
        quorvId,
        shopId: APPCONFIG.serverSerialNumber,
        appType: appState.setType,
        customerInfo: await services.customerDataSvc.getCustomerByQuorvNumber(quorvId)
      }
    },
    async submitInvoice(details) {
      const invoiceDocs = [await members.getAPIParamFromData(details)]
      return callEndPoint('updatePdfInvoice', { invoiceDocs, shopInfo: members.getShopInfo() })
    },
    getShopInfo: () => shopInfo(services, APPCONFIG.serverSerialNumber),
    setActiveMapping(isActive) {
      isMapping = isActive
      setTimeout(() => (isMapping = false), marketplaceSettings(services).saleMappingTimeOut)
    },
    getActiveMapping: () => isMapping,
    async getNickNameOfQuorvUser(quorvNumber) {
      if (!quorvNumber || !marketplaceSettings(services).bFetchNickNameFromServer) return ''
      // A failed call becomes an undefined reply and so an empty name; a caller never sees the
      // rejection.
      const reply = await callEndPoint('getNickName', { quorvNumber }, { isQuiet: true }).catch(() => undefined)
      return typeof reply?.data === 'string' ? reply.data : ''
    }
  }
  return members
}

/**
 * Members that a sales screen promises, but that no template and no other member calls: a change made here shows
 * nowhere. What happens with an unknown code is in `cart/salesControllerCommonSvc/`, the question about an expired
 * batch in its `batches.ts`, an order by SMS in `purchasing/reorder/sendOrder.ts`.
 */
import type { OnTheGoPriceKit } from '../../cart/salesControllerCommonSvc/onTheGoPrice'
import type { Services } from '../../core/services'
import type { SalesScreen } from '../SalesCntrlr'

export interface UncalledMembers {
  setInvoiceNumberEnabledApi(isEnabled: boolean): Promise<unknown>
  setInvoiceNumberApi(invoiceNumber: number | string): Promise<unknown>
  /** @unused Writes the owner an SMS that names them. */
  orderLowOrderItems(items: readonly { name: string }[]): void
  sms: { number?: string; message?: string }
  sendSms(): void
  /** @unused */
  gotoSalesReturnsCart(): void
  /** @unused Searches once the typing has paused. */
  addThisItem2Cart(text: string): void
  /** @unused */
  addNewItemOfBarcode(barcode: string): void
  /** @unused */
  CheckBarcodeorName(barcode: string): void
  /** @unused Asks before an expired item is sold. */
  priceModal(item: Parameters<OnTheGoPriceKit['addItem2Cart']>[0]): void
}

export function installUncalledMembers(screen: SalesScreen, services: Services): void {
  const { appState, navHandler, phonePrograms, salesServerApis } = services
  const tellFailure = (error: unknown) => screen.handleError(error)
  const offerNewItem = (question: string) => screen.confirmPopup(question, 'Warning', () => screen.openNewItemSelect())

  const members: UncalledMembers = {
    setInvoiceNumberEnabledApi: sales_invoice_number_enabled =>
      salesServerApis.setInvoiceNumberEnabledApi({ sales_invoice_number_enabled }).catch(tellFailure),
    setInvoiceNumberApi: sales_invoice_number =>
      salesServerApis.setInvoiceNumberApi({ sales_invoice_number }).catch(tellFailure),
    orderLowOrderItems(items) {
      screen.sms = {
        number: String(appState.mergedConfigurationsData?.ownersInfo?.phone ?? ''),
        message: `Take Order of ${items.map(({ name }) => name).join(',')}`
      }
      screen.sendSms()
    },
    sms: {},
    sendSms: () => phonePrograms.writeSms(screen.sms.number ?? '', screen.sms.message ?? ''),
    gotoSalesReturnsCart: () => navHandler.push('app.returnscart'),
    addThisItem2Cart(text) {
      screen.itemSearchObject.itemSearch = text
      screen.searchItem(text, true)
    },
    addNewItemOfBarcode: barcode =>
      offerNewItem(
        `Item with this Barcode is not available in inventory, Do you want to add new item with barcode ${barcode}?`
      ),
    CheckBarcodeorName: barcode => offerNewItem(`${barcode}is a barcode ?`),
    priceModal: item =>
      screen.confirmPopup('This Item is Expired. Do you still want to sell this product?', 'Warning', () =>
        screen.addItem2Cart(item)
      )
  }
  Object.assign(screen, members)
}

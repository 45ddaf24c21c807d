/**
 * The screens of a purchase: item picker, cart and payments. Each visit of each of them has its own
 * controller; what they share is the purchase that the store server holds.
 */
import type { Popover } from '../common/overlays/modalViews'
import type { Services } from '../core/services'
import { installItemPicker, type ItemPicker } from './itemPicker'
import type { NewLineHost } from './kit/recevingCommonCntrlSvcExt'
import { backToStep } from './purchaseSteps'

interface Own {
  /** The menus of the item picker, and of the two screens after it. */
  popoverRecvingmain: Popover
  popover: Popover
  gotoCart(): void
  gotoPayments(): void
  /** @unused Adds goods with these figures to the item named in `add2CartParams`. */
  addBatch(batch: BatchFigures): Promise<boolean>
  /** @unused */
  addNewItemOfBarcode(barcode: string): Promise<void>
  /** @unused */
  CheckBarcodeorName(barcode: string): Promise<void>
  set_invoice_number_enabled4Recevings(isEnabled: boolean): Promise<unknown>
  /** @unused The invoice number goes along with each payment, from `purchaseDetails.ts`. */
  setInvoiceNumber4RecevingsApi(invoiceNumber: string): Promise<unknown>
}

interface BatchFigures {
  batchId?: string
  purchasePrice?: number
  mrp?: number
  sellingPrice?: number
  quantity?: number
}

export interface ReceivingsScreen extends Omit<NewLineHost, keyof ItemPicker | keyof Own>, ItemPicker, Own {}

export function ReceivingsCntrlr(screen: ReceivingsScreen, services: Services): void {
  const { appState, GOBACK, modalViews, navHandler, receivingsServerApis: server } = services
  const isPicker = appState.currentState === 'app.receivings'
  services.receivingsControllerCommonSvc.getReceivingsControllerfunctions(screen)
  services.recevingCommonCntrlSvcExt.getRecevingCommonCntrlSvcExt(screen)
  installItemPicker(screen, services, {
    take: item => screen.checkForUIDDatails(item),
    tellNotFound: scannedCode => screen.itemDoesNotExistsWarning(scannedCode),
    hasCards: isPicker
  })

  async function offerNewItem(question: string, barcode: string): Promise<void> {
    if (await screen.confirmStep(question, 'Warning')) screen.openNewItemSelect(barcode)
  }

  const members: Own = {
    popoverRecvingmain: modalViews.createPopover('Receivings/receivingsPopOver', screen),
    popover: modalViews.createPopover('Receivings/recCartPopOver', screen),
    gotoCart() {
      if (screen.serverReceiveDataClone.noOfItemsInCart) navHandler.push('app.cartReceive')
    },
    gotoPayments: () => navHandler.push('app.recpayment'),
    addBatch({ batchId, mrp, purchasePrice, quantity, sellingPrice }) {
      const request = { ...screen.add2CartParams, batchId, mrp, purchasePrice, quantity, sellingPrice }
      return screen.changeCart(() => server.addItem2ReceivingsCartApi(request))
    },
    addNewItemOfBarcode: barcode =>
      offerNewItem(
        `Item with this Barcode is not available in inventory, Do you want to add new item with barcode ${barcode}?`,
        barcode
      ),
    CheckBarcodeorName: barcode => offerNewItem(`${barcode} is a barcode ?`, barcode),
    set_invoice_number_enabled4Recevings: isEnabled =>
      server.set_invoice_number_enabled4Recevings(isEnabled).catch(error => screen.handleError(error)),
    setInvoiceNumber4RecevingsApi(invoiceNumber) {
      screen.explicitInvoiceNumber = invoiceNumber
      return server.setInvoiceNumber4Recevings(invoiceNumber).catch(error => screen.handleError(error))
    }
  }
  Object.assign(screen, members)

  GOBACK.backButtonHandle(() => {
    if (isPicker) return navHandler.setRootAndGo('app.permitted_modules')
    const isPaying = appState.currentState === 'app.recpayment' && !screen.bReceiptOpen
    backToStep(services, isPaying ? 'app.cartReceive' : 'app.receivings')
  })
  void screen.loadCart().then(() => screen.tellOfLastCompletion())
  // On every step: each takes scans, and so may have sent the buyer to the item editor.
  screen.addingItemFromPurchase()
}

/** The receipt after a sale, and where its screen goes from there. */
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import type { ServerSale, StoredSale } from '../serverSale'
import { leaveStoredSale } from './cancel'
import type { KitViews } from './kitViews'
import type { CartScreen } from './salesCartKit'

export interface ReceiptKit {
  /** The sale just completed. */
  recipteDataAfterSales?: StoredSale
  /** What the receipt shows. Never the cart's record: the next customer's goods may be in that one already. */
  receiptSale?: ServerSale
  bReceiptOpen: boolean

  /** Shows the receipt of this sale. The cart stays as it is. */
  showReceipt(sale: StoredSale): void
  /** Without a sale it shows the one on the screen, as it is now. */
  createReceiptModalInstance(sale?: ServerSale): void
  closeReceipt(): void
  /** Goes on from a sale that is stored. */
  beginNextSale(): void
  /** Prints the paper that is on the page, be it a sale's receipt or a KOT's. */
  printReciptFromPhone(isKot?: boolean): void
}

/**
 * Each sale begins on a fresh screen. The item grid has two names: after a sale on one of them, the next sale opens the
 * other.
 */
const NEXT_SALE: Partial<Record<StateName, StateName>> = {
  'app.cart': 'app.sales',
  'app.payment': 'app.sales',
  'app.checkOut': 'app.sales',
  'app.sales': 'app.abstractSales',
  'app.abstractSales': 'app.sales'
}
const ORDER_SCREENS: readonly (StateName | undefined)[] = [
  'app.takeOrder',
  'app.restaurantCart',
  'app.restaurantcheckOut'
]

export function installReceipt(screen: CartScreen, services: Services, views: KitViews): void {
  const { appState, navHandler, phoneDevice, receiptCommon } = services

  const members: ReceiptKit = {
    bReceiptOpen: false,

    showReceipt(sale) {
      appState.bSendMail = true
      screen.createReceiptModalInstance(sale)
    },
    createReceiptModalInstance(sale = screen.serverSalesDataClone.salesData) {
      screen.receiptSale = { ...sale }
      receiptCommon.receiptCommonFunc(screen)
      views.open('receipt')
      screen.bReceiptOpen = true
    },
    closeReceipt() {
      screen.bReceiptOpen = false
      screen.closeNewTable?.()
      views.close('receipt')
      if (screen.recipteDataAfterSales || ORDER_SCREENS.includes(appState.currentState)) screen.beginNextSale()
    },
    beginNextSale() {
      Object.assign(screen.tmpInvoiceCustomerDetails, { invoiceCustomerNumber: '', quorvId: '' })
      Object.assign(screen, { checkOutFlag: false, isReceiptMode: false })
      screen.showCategoryView()
      const { currentState } = appState
      const next = currentState && NEXT_SALE[currentState]
      if (appState.sale_id) leaveStoredSale(services)
      else if (ORDER_SCREENS.includes(currentState)) navHandler.goBackTo('app.restaurant')
      else if (next) navHandler.popAllAndPush(appState.appType === 'restaurant' ? 'app.takeAway' : next)
    },
    printReciptFromPhone: () => void phoneDevice.printPage().catch(error => screen.handleError(error))
  }
  Object.assign(screen, members)
}

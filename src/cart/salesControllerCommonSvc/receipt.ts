/** The receipt after a sale, and where its screen goes from there. */
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import type { StoredSale } from '../serverSale'
import type { KitViews } from './kitViews'
import type { CartScreen } from './salesCartKit'
import { endSaleEdit } from './storedSale'

export interface ReceiptKit {
  /** The sale just completed. */
  recipteDataAfterSales?: StoredSale
  bReceiptOpen: boolean

  showReceipt(sale: StoredSale): void
  /** Shows the sale on the screen as a receipt. */
  createReceiptModalInstance(): void
  closeReceipt(): void
  /** Whatever receipt is on the page. */
  printReciptFromPhone(): void
}

declare module '../../core/appState' {
  interface AppState {
    /** The receipt on show may go out by mail. */
    bSendMail?: boolean
  }
}

/** Each sale begins on a fresh screen; the two grids are the same one under two names. */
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

  function leaveReceipt(): void {
    const { currentState } = appState
    const next = currentState && NEXT_SALE[currentState]
    if (appState.sale_id) navHandler.pop()
    else if (ORDER_SCREENS.includes(currentState)) navHandler.goBackTo('app.restaurant')
    else if (screen.recipteDataAfterSales && next) navHandler.popAllAndPush(next)
  }

  const members: ReceiptKit = {
    bReceiptOpen: false,

    showReceipt(sale) {
      screen.serverSalesDataClone.salesData = sale
      appState.bSendMail = true
      screen.createReceiptModalInstance()
    },
    createReceiptModalInstance() {
      receiptCommon.receiptCommonFunc(screen)
      views.open('receipt')
      screen.bReceiptOpen = true
    },
    closeReceipt() {
      Object.assign(screen.tmpInvoiceCustomerDetails, { invoiceCustomerNumber: '', quorvId: '' })
      Object.assign(screen, { bReceiptOpen: false, checkOutFlag: false, isReceiptMode: false })
      views.close('receipt')
      screen.clearSalesTxnData()
      screen.showCategoryView()
      leaveReceipt()
      if (appState.sale_id) endSaleEdit(services)
    },
    printReciptFromPhone: () => phoneDevice.printPage()
  }
  Object.assign(screen, members)
}

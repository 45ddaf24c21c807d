/** The sale in progress on one screen: reading it, showing it, emptying it. */
import { moneyRounding } from '../../common/numbers/rounding'
import type { Services } from '../../core/services'
import type { Popover } from '../../common/overlays/modalViews'
import { mayLackChange } from '../safeWrites'
import { emptySaleState, type SaleState } from '../serverSale'
import { checkStillOpen } from './changedElsewhere'
import type { CartScreen } from './salesCartKit'

export interface SaleKit {
  /** The sale on show. The retail sales screens share one; other screens put their own here after the kit. */
  serverSalesDataClone: SaleState
  /** A completed sale is on show, not the sale in progress. */
  isReceiptMode: boolean
  /** The print choice that checkout begins with. */
  tmpObject: { print_after_sale: boolean }
  /** The menu of what is not on the screen itself. */
  SalesPopover: Popover

  /** Reads the sale in progress from the store server. */
  initSalesCntlr(): Promise<void>
  /** Works out anew what depends on the sale on show. Runs after every answer. */
  initSalesCart(): void
  getCartTotalQuantityAndAmount(): void
  clearSalesTxnData(): void
  gotoPayment(): void
  openSaleSettings(): void
}

export function installSale(screen: CartScreen, services: Services): void {
  const { appState, modalViews, navHandler, salesDataSvc, salesServerApis } = services
  const { invoiceSettings } = appState.mergedConfigurationsData ?? {}

  async function readSale(): Promise<void> {
    const sale = await salesServerApis.getSalesApi()
    checkStillOpen(screen.serverSalesDataClone.salesData, sale)
    await screen.syncServerResult(sale)
  }

  const members: SaleKit = {
    serverSalesDataClone: salesDataSvc.getAllSaleData(),
    isReceiptMode: false,
    tmpObject: { print_after_sale: Boolean(invoiceSettings?.printReceiptByDefault && invoiceSettings.printInvoice) },
    SalesPopover: modalViews.createPopover('Sales/salesPopOver', screen),

    async initSalesCntlr() {
      // What a lost answer has changed is told, and not only shown.
      if (mayLackChange(screen.serverSalesDataClone.salesData)) await screen.changeSale(async () => {})
      try {
        await screen.underWay(readSale())
        await screen.tellOfLastCompletion()
      } catch (error) {
        screen.handleError(error)
      }
    },
    initSalesCart() {
      const state = screen.serverSalesDataClone
      const sale = state.salesData
      state.noOfItemsInCart = sale.cart.length
      screen.getCartTotalQuantityAndAmount()
      // Below 0 the customer gets change: that is no amount to pay.
      sale.amount_tendered = sale.amount_due > 0 ? moneyRounding(services)(sale.amount_due) : ''
      if (!screen.isReceiptMode) delete appState.g_paymentType
      const isOwingKnown = screen.creditUsedAmount !== undefined
      if (sale.customer_id && !isOwingKnown) void screen.getPendingPaymentsByCustomer(sale.customer_id)
    },
    getCartTotalQuantityAndAmount() {
      const state = screen.serverSalesDataClone
      const sums = { totalItems: 0, totalValue: 0, loyaltyAmt4sale: 0 }
      for (const { quantity, price, amt4loyalty } of state.salesData.cart) {
        sums.totalItems += Number(quantity)
        sums.totalValue += price * Number(quantity)
        sums.loyaltyAmt4sale += amt4loyalty || 0
      }
      Object.assign(state, sums)
    },
    clearSalesTxnData() {
      Object.assign(screen.serverSalesDataClone, emptySaleState())
      screen.paymntAmt.value = 0
    },
    gotoPayment: () => navHandler.push('app.payment'),
    openSaleSettings: () => navHandler.push('app.salesSetting')
  }
  Object.assign(screen, members)
}

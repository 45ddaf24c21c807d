/** A sale that is entered at one terminal and paid at another. This client has no payment counter to lead to. */
import { showOtherSale } from '../../cart/salesControllerCommonSvc/showAnswer'
import type { Services } from '../../core/services'
import { beginCheckout, checkOut } from '../completion/checkout'
import type { SalesScreen } from '../SalesCntrlr'

export interface CounterOrders {
  /** The modes that the screen was entered in. */
  iscounterOrderOrder: boolean
  showPaymentCounter: boolean
  /** The order that is being paid. */
  Sale_id4TwoTerminal: { sale_id: number | string }
  sendOrder4PaymentcounterOrder(): Promise<void>
  confirmCompleteSale4counterOrder(): void
  /** @unused */
  showorderReceipt4TwoTerminal(): void
  /** @unused */
  closeorderReceipt4ConterOrder(): void
}

export function installCounterOrders(screen: SalesScreen, services: Services): void {
  const { appState, navHandler, salesServerApis } = services
  const { beginNextSale } = screen

  const members: CounterOrders = {
    iscounterOrderOrder: Boolean(appState.iscounterOrderOrder),
    showPaymentCounter: Boolean(appState.showPaymentCounter),
    Sale_id4TwoTerminal: { sale_id: '' },
    sendOrder4PaymentcounterOrder: () =>
      screen.runAlone(async () => {
        const { cart, customer_id } = screen.serverSalesDataClone.salesData
        if (!cart.length) return
        const send = () => salesServerApis.saveOrder4PaymentcounterOrderApi({ customer_id })
        if (!(await showOtherSale(screen, services, send))) return
        await screen.clearCartB4Enter()
        navHandler.pop()
      }),
    confirmCompleteSale4counterOrder() {
      if (!beginCheckout(screen, services)) return
      screen.confirmPopup(
        'Are you sure you want to checkOut?',
        'Confirm Check Out',
        () => checkOut(screen, () => salesServerApis.completeSale4CounterOrderApi(screen.Sale_id4TwoTerminal)),
        () => screen.cancelCheckout()
      )
    },
    showorderReceipt4TwoTerminal: () => screen.createReceiptModalInstance(),
    closeorderReceipt4ConterOrder() {
      screen.clearSalesTxnData()
      screen.closeReceipt()
    }
  }
  Object.assign(screen, members)

  screen.beginNextSale = () => {
    screen.showPaymentCounter = appState.showPaymentCounter = false
    beginNextSale()
  }
}

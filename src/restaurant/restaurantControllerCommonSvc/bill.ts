/** The bill of an order: in the cart to be paid, or on paper for the guests. */
import type { Services } from '../../core/services'
import { lostPayments } from '../../cart/cartHandover'
import { unlessRefused, type ServerSale } from '../../cart/serverSale'
import { isAllowed } from '../../common/rights'
import type { OrderBill } from '../restaurantServerApis'
import type { TableDocument, TableNo } from '../tableDocument'
import type { OrderScreen } from './restaurantControllerCommonSvc'

export interface BillKit {
  /** The order was loaded to be paid. */
  go2Payment?: boolean
  /** The bill that was printed last. */
  orderData?: OrderBill

  /** A bill with a version lives with its order, and can be made again with what is paid. Of others it asks. */
  mayDropBill(): Promise<boolean>

  /** "Make Bill". */
  loadAllOrderItemBeforeCheckOut(): Promise<void>
  /** @unused The same on the screen on show. */
  loadAllOrderItemBeforeCheckOutRefinement(): Promise<void>
  makeQuickPayment(): Promise<void>
  getBillForOrder(
    tableNo: TableNo,
    orderNo: number | string,
    isOnlyPrintBill: boolean,
    table: Pick<TableDocument, 'printedOrders'>
  ): Promise<void>
  reprintBill(sale: ServerSale): void
}

export function installBill(screen: OrderScreen, services: Services): void {
  const { appState, navHandler, orderInHand, printHelperSvc, restaurantDataSvc, takeOrderServerApis, utilsSvc } =
    services

  async function prepareMakeBill(next?: (bill: ServerSale) => void): Promise<void> {
    let bill: ServerSale | undefined
    await screen.runAlone(async () => {
      if (!(await screen.mayDropBill())) return
      // On a slow network the table knows before the KOTs are read.
      if (!screen.kotnum4Order && !orderInHand.liveOrder()?.Kots?.length) throw "Your table doesn't  contain any order"
      orderInHand.checkCartIsSent()
      const answer = unlessRefused(await takeOrderServerApis.loadAllOrderItemBeforeCheckOutApi(orderInHand.key()))
      appState.isBillInCart = true
      orderInHand.endKotEdit()
      await screen.syncServerResult((bill = answer))
    })
    // Outside the work above: in easy process the payment follows at once, and would be turned away as a second press.
    if (!bill || !next || !appState.isBillInCart) return
    screen.go2Payment = true
    next(bill)
  }

  /** A bill that is made again from its payments stands where the first one stood. */
  function showBill(): void {
    if (appState.currentState === 'app.restaurantpayment') orderInHand.backTo('app.restaurantCart')
    else navHandler.push('app.restaurantCart')
  }

  const members: BillKit = {
    async mayDropBill() {
      const { payments_total, version } = screen.serverSalesDataClone.salesData
      if (version || !payments_total) return true
      const question = `Are you sure you want to leave the bill?${lostPayments(services, payments_total)}`
      return screen.confirmLoss(question, 'Warning')
    },
    loadAllOrderItemBeforeCheckOut: () => prepareMakeBill(showBill),
    loadAllOrderItemBeforeCheckOutRefinement: () => prepareMakeBill(),
    makeQuickPayment: () =>
      prepareMakeBill(({ amount_due, cart }) => {
        if (cart.length) screen.doQuickSale(Math.max(0, amount_due))
        else showBill()
      }),
    getBillForOrder: (table_no, orderNo, isOnlyPrintBill, { printedOrders }) =>
      screen.runAlone(async () => {
        const order_no = parseInt(String(orderNo))
        if (printedOrders?.includes(order_no) && !isAllowed(appState, 'salesRestaurant', 'multiplePrintBill'))
          return screen.showAlertPopup('Alert', 'Maximum trial has been exceeded, please contact Admin')
        const bill = await restaurantDataSvc.getBillForOrder({ table_no, order_no, sale_id: '', isOnlyPrintBill })
        const salesData = { ...bill, print_after_sale: true, phone_number: bill.customer_phoneNo || bill.phone_number }
        screen.orderData = salesData
        screen.receiptData_backup = utilsSvc.clone({ salesData })
        screen.createReceiptModalInstance(salesData)
        screen.reprintBill(salesData)
      }),
    reprintBill: sale => void printHelperSvc.print(sale)
  }
  Object.assign(screen, members)
}

/**
 * A delivery that goes by way of the kitchen: saved with its tickets and without a receipt, completed later. No button
 * calls the two members. The retail screens' deliveries are in `sales/screen/delivery.ts`.
 */
import { deliveryDetails, forgetSaleDetails } from '../../cart/salesControllerCommonSvc/checkoutDetails'
import type { SavedOrder } from '../../cart/salesServerApis'
import { writeOnce } from '../../common/writeOnce'
import type { Services } from '../../core/services'
import { beginCheckout, checkOut } from './checkout'
import { printCategoryWise } from './kitchenTickets'
import type { CompletionScreen } from './salesTakeAwayCommonSvc'

export interface DeliveryOrderKit {
  /** @unused */
  saveDeliveryOrder(): Promise<void>
  /** @unused */
  confirmCompleteHomeDelivery(): void
  completeHomeDelivery(): Promise<void>
}

export function installDeliveryOrders(screen: CompletionScreen, services: Services): void {
  const { appState, salesServerApis } = services

  function orderFromKitchen(order: SavedOrder): void {
    const seller = services.employeeDataSvc.getEmployeeByName(order.employee_id ?? '')
    const employee = seller ? `${seller.first_name}${seller.last_name}` : order.employee
    printCategoryWise(services, { ...order, employee, sale_id: order._id })
  }

  const members: DeliveryOrderKit = {
    saveDeliveryOrder: () =>
      screen.runAlone(async () => {
        const order = await saveOrderOnce(screen, services, () =>
          salesServerApis.saveHDOrderApi({
            bHomeDelivery: true,
            deliveryCharge: Number(screen.deliveryData.deliveryCharge) || 0,
            wcInfo: screen.tmpInvoiceCustomerDetails
          })
        )
        if (order) orderFromKitchen(order)
      }),
    confirmCompleteHomeDelivery() {
      if (!beginCheckout(screen, services)) return
      screen.confirmPopup(
        'Are you sure you want to complete Home Delivery?',
        'Confirm Check Out',
        () => screen.completeHomeDelivery(),
        () => screen.cancelCheckout()
      )
    },
    completeHomeDelivery() {
      const request = {
        ...screen.tmpInvoiceCustomerDetails,
        ...deliveryDetails(screen, services),
        ...(appState.sale_id && { saleIdToEdit: appState.sale_id })
      }
      return checkOut(screen, () => salesServerApis.completeHDOrder(request))
    }
  }
  Object.assign(screen, members)
}

/** Empties the cart and ends the delivery mode. Gives nothing for an order that is stored though its answer was lost. */
export async function saveOrderOnce(
  screen: CompletionScreen,
  services: Services,
  send: () => Promise<SavedOrder | string>
): Promise<SavedOrder | undefined> {
  const hadLines = screen.serverSalesDataClone.noOfItemsInCart > 0
  const order = await writeOnce(services, {
    what: 'The order',
    send,
    check: async () => (!(await screen.readSaleAgain()).cart.length && hadLines) || undefined,
    checksRefusal: true
  })
  if (typeof order === 'string') throw order
  forgetSaleDetails(screen, services)
  screen.clearSalesTxnData()
  services.salesDataSvc.setbIsHomeDelivery(false)
  return order === true ? undefined : order
}

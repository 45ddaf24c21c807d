/** The sales screens in delivery mode: the cart becomes an order, and later the order a sale. */
import { deliveryDetails } from '../../cart/salesControllerCommonSvc/checkoutDetails'
import { showAnswer } from '../../cart/salesControllerCommonSvc/showAnswer'
import type { ModalView } from '../../common/overlays/modalViews'
import type { Services } from '../../core/services'
import { fullName } from '../../people/fullName'
import { beginCheckout, checkOut } from '../completion/checkout'
import { saveOrderOnce } from '../completion/deliveryOrders'
import type { SalesScreen } from '../SalesCntrlr'

export interface Delivery {
  isHomeDelivery: boolean
  /** Of the order that was just saved. */
  homeDeliveryTotal?: number
  show_customersLoyality_remainder: boolean
  /** The sale's; until that is read, the one who was picked. */
  deliveryCustomer(): string
  changeCustomer4HomeDelivery(): void
  sendDeliveryconfirm(): void
  send4Deliver(): Promise<void>
  closehomeDeliveryReceipt(): void
  confirmDeliveryCompleteSale(): void
  completeDeliverySale(): Promise<void>
}

export function installDelivery(screen: SalesScreen, services: Services): void {
  const { appState, modalViews, navHandler, salesDataSvc, salesServerApis } = services
  const shownSale = () => screen.serverSalesDataClone.salesData
  const { beginNextSale } = screen
  let receipt: ModalView | undefined

  async function saveOrder(): Promise<void> {
    if (!shownSale().cart.length) return
    const { customer_id = appState.customer_id_4delivery, total: homeDeliveryTotal } = shownSale()
    const order = await saveOrderOnce(screen, services, () => salesServerApis.saveDeliveryRetailApi({ customer_id }))
    if (!order) return screen.changeCustomer4HomeDelivery()
    Object.assign(screen, { receiptSale: order, homeDeliveryTotal, isReceiptMode: true })
    receipt = modalViews.create('Common/homeDeliveryreceipt', screen)
    receipt.show()
  }

  const members: Delivery = {
    // A delivered sale that is being changed has no order any more: it is checked out like any other.
    isHomeDelivery: Boolean(appState.isHomeDelivery) && !appState.sale_id && !appState.iscounterOrderOrder,
    show_customersLoyality_remainder: false,
    deliveryCustomer: () =>
      shownSale().customer ??
      fullName(services.customerDataSvc.getCustomerById(appState.customer_id_4delivery ?? '') ?? {}),
    changeCustomer4HomeDelivery: () => navHandler.popAllAndPush('app.homeDeliveryRetail'),
    sendDeliveryconfirm() {
      if (!screen.isPopupOpen)
        screen.confirmPopup('Are you sure you want to Deliver?', 'Send Deliver', () => screen.send4Deliver())
    },
    send4Deliver: () => screen.runAlone(saveOrder),
    closehomeDeliveryReceipt() {
      receipt?.remove()
      screen.changeCustomer4HomeDelivery()
    },
    confirmDeliveryCompleteSale() {
      if (!beginCheckout(screen, services)) return
      screen.confirmPopup(
        'Are you sure you want to checkOut?',
        'Confirm Check Out',
        () => screen.completeDeliverySale(),
        () => screen.cancelCheckout()
      )
    },
    completeDeliverySale() {
      screen.show_customersLoyality_remainder ||= shownSale().payments.some(paid => paid.payment_type === 'Gift Card')
      const request = { sale_id: appState.deliverySaleid, ...deliveryDetails(screen, services) }
      return checkOut(screen, () => salesServerApis.completeDeliverySaleApi(request))
    }
  }
  Object.assign(screen, members)
  if (screen.isHomeDelivery) keepDeliveryCustomer(screen, services)

  screen.beginNextSale = () => {
    salesDataSvc.setbIsHomeDelivery(false)
    appState.deliveryAsLoaded = undefined
    // Who has scanned over the receipt serves a customer at the counter now.
    if (screen.isHomeDelivery && !appState.firstScanOfSale) return screen.changeCustomer4HomeDelivery()
    screen.isHomeDelivery = false
    beginNextSale()
  }
}

/** A cancelled or parked sale takes its customer along, but the delivery still is for the one who was picked. */
function keepDeliveryCustomer(screen: SalesScreen, { appState, salesServerApis }: Services): void {
  const { cancelSale, clearCartB4Enter, suspendSale, unSuspendSale } = screen

  async function putBack(): Promise<void> {
    const customer_id = appState.isHomeDelivery && appState.customer_id_4delivery
    if (customer_id && !screen.serverSalesDataClone.salesData.customer_id)
      await showAnswer(screen, () => salesServerApis.addCustomer2SaleApi({ customer_id }))
  }

  screen.cancelSale = () => cancelSale().then(putBack)
  screen.clearCartB4Enter = () => clearCartB4Enter().then(putBack)
  screen.suspendSale = () => suspendSale().then(putBack)
  screen.unSuspendSale = saleId => unSuspendSale(saleId).then(putBack)
}

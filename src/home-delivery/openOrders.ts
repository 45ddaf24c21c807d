/** The orders that wait for their payment: to look at, or to bill. */
import { emptyLeftCart, freeCart } from '../cart/cartHandover'
import { inShort } from '../cart/safeWrites'
import type { SavedOrder } from '../cart/salesServerApis'
import type { ServerSale } from '../cart/serverSale'
import type { ModalView } from '../common/overlays/modalViews'
import type { Services } from '../core/services'
import type { DeliveryOrder, HomeDeliveryDataSvc } from './homeDeliveryDataSvc'
import type { HomeDeliveryScreen } from './HomeDeliveryRetailCntrlr'

type Order = Pick<DeliveryOrder, 'sale_id'>

export interface OpenOrders {
  homeDeliveryData: HomeDeliveryDataSvc['getAllDocs']
  ordersView: ModalView
  invoiceView: ModalView
  /** In the invoice view. It is no part of the sale in progress. */
  shownOrder?: SavedOrder
  getRecipt4Delivery(order: Order): Promise<void>
  confirm2Bill(order: Order): void
  loadDeliveryItemsBeforeCheckOut(order: Order): Promise<void>
}

export function installOpenOrders(screen: HomeDeliveryScreen, services: Services): void {
  const {
    appState,
    homeDeliveryDataSvc,
    homeDeliveryServerApis: server,
    modalViews,
    navHandler,
    salesDataSvc
  } = services

  /** The payment screen shows it at once, and reads it again. */
  function handOver(order: SavedOrder): void {
    salesDataSvc.custTempInfoObj.resetCusttempInfo()
    Object.assign(salesDataSvc.getAllSaleData(), {
      salesData: { ...order, amount_tendered: order.amount_due },
      noOfItemsInCart: order.cart.length,
      totalItems: order.cart.reduce((sum, { quantity }) => sum + Math.trunc(quantity), 0)
    })
    Object.assign(appState, {
      isHomeDelivery: true,
      deliverySaleid: order.sale_id,
      deliveryAsLoaded: inShort(order),
      customer_id_4delivery: undefined,
      sales_address: undefined
    })
    navHandler.push('app.payment')
  }

  const members: OpenOrders = {
    homeDeliveryData: homeDeliveryDataSvc.getAllDocs,
    ordersView: modalViews.create('HomeDelivery/homeDeliveryOrders', screen),
    invoiceView: modalViews.create('HomeDelivery/homeDeliveryInvoice', screen),
    getRecipt4Delivery: ({ sale_id }) =>
      screen.runAlone(async () => {
        await freeCart(services)
        // It is only looked at: the next sale is not to join it.
        appState.takeOrderCartInfo = {}
        screen.shownOrder = (await server.loadDeliveryItemsBeforeCheckOutApi({ sale_id })).data
        if (screen.shownOrder) screen.invoiceView.show()
        await emptyLeftCart(services)
      }),
    confirm2Bill: order =>
      screen.confirmPopup('Bill these Items?', 'confirm Bill', () => screen.loadDeliveryItemsBeforeCheckOut(order)),
    loadDeliveryItemsBeforeCheckOut: ({ sale_id }) =>
      screen.runAlone(async () => {
        // Only one with a version keeps what was paid on it while it is loaded anew.
        const isOwn = ({ bHomeDelivery, version }: ServerSale) =>
          Boolean(bHomeDelivery && version) && appState.deliverySaleid === sale_id
        await freeCart(services, isOwn)
        const { data } = await server.loadDeliveryItemsBeforeCheckOutApi({ sale_id })
        if (data && appState.currentState === 'app.homeDeliveryRetail') handOver({ ...data, sale_id })
      })
  }
  Object.assign(screen, members)
}

/** For tests: a device of the demonstration restaurant, at the take-order screen of one of its orders. */
import { dishId } from '../../store-server/demoData/restaurant/menuDocuments'
import type { TableDocument } from '../../store-server/restaurant/tables'
import type { RestaurantScreen } from '../../src/restaurant/RestaurantCntrlr'
import type { TakeOrderScreen } from '../../src/restaurant/takeOrder/TakeOrderCntrlr'
import { noteFault } from './faults'
import { openScreen, type DeviceOptions } from './openScreen'
import { waitUntil } from './patience'

export const RESTAURANT = { appType: 'restaurant', plain: noteFault } as const
/** One whose bills stay with their orders: several tills can have one open, with what is paid and what was taken off. */
export const WITH_SHARED_BILLS = { shop: { appType: 'restaurant' } } as const

/** Without an order's number it begins a new one. */
export async function openOrder(tableNo: string, orderNo?: number, options: DeviceOptions = {}) {
  const device = await openScreen<RestaurantScreen>('app.restaurant', { shop: RESTAURANT, ...options })
  const { screen: tables, services, server } = device
  const table = services.restaurantDataSvc.getItemCollectionItemById(`table_${tableNo}`)!
  tables.takeOrder4ThisTable(table)
  if (orderNo) await tables.processThisOrder(table.orders.find(({ order_no }) => order_no === orderNo)!)
  else tables.createNewOrder(tableNo)
  const screen = await device.arrivedAt<TakeOrderScreen>('app.takeOrder')
  await waitUntil('the cart and the KOTs are read', () =>
    orderNo ? screen.kotnum4Order : screen.serverSalesDataClone.salesData.payment_options.Cash
  )
  return {
    ...device,
    screen,
    add: (dish: string) => screen.addItem2CartExpiryCheck(services.itemDataSvc.getItemByItemId(dishId(dish))!),
    /** As the store server has it. */
    storedTable: () => server.databases.maindb.get<TableDocument>(`table_${tableNo}`),
    serverCart: async () => {
      const sale = await services.salesServerApis.getSalesApi()
      return typeof sale === 'string' ? [] : sale.cart
    }
  }
}

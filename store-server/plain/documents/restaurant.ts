/** Tables with their orders, and the rooms of a lodging. */
import { z } from 'zod'
import { any, fields, list, optional, record } from '../promises'

/** A line of a KOT. The typed price stands in for a missing one, and the quantity may be a text, as in the cart. */
export const kotItem = record({
  ...fields('item_id name item_unit_price otg_price'),
  quantity_purchased: z.coerce.string()
})

const kot = record({ ...fields('sale_id sale_time customer_id KOT_bill'), kot_items: list(kotItem) })

const order = record({
  ...fields(
    'order_no guests parent_order_no reservation_id order_desc invoice_id invoice_time total invoice_no prefix customer_id'
  ),
  Kots: optional(list(kot))
})

export const restaurant = {
  table_: record({ ...fields('table_no desc printedOrders mergeWith mergeTables deleted'), orders: list(order) }),
  /** Paid orders, which a view lists. Their ids are the store server's own. */
  checkoutOrder_: record({ ...fields('table_no'), order }),

  room_: any,
  tariff_: any,
  addOn_: any,
  tkHotelSettings: any,
  roomTrans_: record({
    ...fields('status refBookingId deleted'),
    roomsInfo: list(record(fields('roomId')))
  })
}

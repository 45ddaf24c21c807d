/** Tables and their orders. The dishes travel by way of the cart: a KOT takes them out of it, a bill puts them back. */
import { z } from 'zod'
import {
  any,
  billText,
  exactly,
  fields,
  flag,
  id,
  list,
  nothing,
  number,
  optional,
  record,
  text,
  unread,
  type PromisedCalls
} from '../promises'
import { kotItem } from '../documents/restaurant'
import { sale, storedSale } from './sales'

const table = { table_no: id }
const order = { ...table, order_no: id }

/** The number of a new order comes with the answer to its first KOT. */
const orderIfAny = { ...table, order_no: optional(id) }

/** "Mon Mar 04 2024 19:30:00 GMT+0530 (…)", or as the date was typed. */
const dateText = text.refine(sent => !isNaN(Date.parse(sent)), 'is no date')

const billSide = text.refine(sent => JSON.parse(sent) as unknown, 'is no JSON text')

export const restaurant: PromisedCalls = {
  /** "exists": the number is taken. */
  'POST tables/createTableRestApi': [{ table_no: text, desc: optional(text) }, record({ status: text })],
  'POST tables/deleteTableApiRestApi': [table, unread],
  /** An order that has no KOT any more. */
  'GET tables/deletePresentOrderApiRestApi': [order, unread],
  'PUT tables/changeTable': [any, unread],
  'PUT tables/mergeTables': [any, unread],

  'POST sales/saveTableOrderRestApi': [
    {
      ...orderIfAny,
      guests: optional(id),
      reservation_id: optional(id),
      order_desc: optional(text),
      isNewOrder: flag,
      isItEditKot: flag,
      /** Of an edited KOT. */
      sales_id4kot: optional(id),
      kotSaleTime: optional(id),
      noOfKos: optional(number),
      deleteKOT: optional(z.literal(true))
    },
    record({ kotPrintInfo: optional(record({ order_no: id })) })
  ],
  'POST sales/getItemsForTableOrderRestApi': [
    order,
    record({ orderItems: list(record({ doc: record({ sales_items: list(kotItem) }) })) })
  ],
  /** The KOT takes the place of what is in the cart, as the whole order does. */
  'POST sales/loadKotToCartRestApi': [{ sale_id: id }, sale],
  'POST sales/loadAllOrderItemBeforeCheckOutRestApi': [order, sale],
  'GET sales/deleteKotForOrderRestApi': [any, unread],
  'GET sales/get_max_order_numberRestApi': [table, any],

  'GET sales/deleteCustomer4OrderRestApi': [order, unread],
  'POST sales/deleteOrdersOfTableRestApi': [order, unread],
  /** Both sides are JSON texts. */
  'GET sales/splitBillRestApi': [
    {
      tableno4split: id,
      order_no4split: id,
      guest_no: optional(id),
      order_desc: z.literal('splitBill'),
      mainSplitBill: billSide,
      newSplitBill: billSide,
      reservation: optional(id)
    },
    unread
  ],

  'GET sales/getOrderBill': [
    { ...order, sale_id: z.literal(''), isOnlyPrintBill: optional(text) },
    storedSale.extend(fields('customer_phoneNo'))
  ],
  'POST sales/completeTakeOrderRestApi': [
    {
      ...order,
      ...fields('reservation_id invoice_no prefix', id),
      timeStamp: dateText,
      print_after_sale: flag,
      /** Of guests without a record. */
      wcInfo: optional(exactly({ name: billText, phone_number: billText })),
      ...fields('state_name checkNo comment', billText)
    },
    storedSale
  ],

  'GET sales/cancel_saleRestApi': [nothing, sale],
  'GET sales/additemRestApi': [any, sale],
  'POST customersLoyality/createOrUpdateCustomersLoyality': [any, any]
}

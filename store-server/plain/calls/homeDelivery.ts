/** Goods on their way to a customer, and orders that are sold later. */
import { z } from 'zod'
import { any, billText, exactly, fields, id, number, optional, type PromisedCalls } from '../promises'
import { checkout, storedSale } from './sales'

const order = storedSale.extend(
  fields('_id employee_id receipt_title company_name company_address company_phone invoice_number discounted_subtotal')
)

/** The order alone, without a frame around it, and its lines by their number. */
const loadedOrder = z.object({ data: order }).transform(({ data }) => ({
  ...data,
  cart: Object.fromEntries((data.cart as { line: number }[]).map(line => [line.line, line]))
}))

const details = exactly(checkout).partial()

export const homeDelivery: PromisedCalls = {
  'POST sales/saveDeliveryRetailRestApi': [{ customer_id: optional(id) }, order],
  'POST sales/saveHDOrderRestApi': [{ bHomeDelivery: z.literal(true), deliveryCharge: number, wcInfo: details }, order],
  /** The order becomes the sale in progress, in the place of the one before. */
  'POST sales/loadHDOrderRestApi': [{ sale_id: id }, loadedOrder],
  /** The details of the checkout travel in the query, its records as JSON texts. */
  'GET sales/completeDeliverySaleApiRestApi': [
    { sale_id: id, ...fields(Object.keys(checkout).join(' '), billText) },
    storedSale
  ],
  'POST sales/completeHDOrder': [details, storedSale],
  'POST sales/printHDOrderRestApi': [any, any],
  'POST sales/quickHDOrder': [any, any],

  'POST sales/saveSOOrderRestApi': [any, any],
  'POST sales/loadSOOrderRestApi': [any, any],
  'POST sales/quickSOOrderRestApi': [any, any],
  'POST sales/completeSOOrderRestApi': [any, any],
  'POST sales/printSOOrderRestApi': [any, any]
}

/*
 * Turns the sale in the cart into a delivery order, brings a stored order back into the cart and
 * bills it from there. Saving writes the order to maindb and takes the sale out of the session;
 * loading puts the order's saleDoc back as the session's sale. Billing works on the sale in the
 * cart and not on the stored order, so an order has to be loaded before it can be completed. The
 * order number in sale.delivery ties the cart to its order through these steps. The calls for
 * sales orders, the marketplace and the payment counter are only answered with a refusal.
 */
import { z } from 'zod'
import * as field from '../fields'
import { refuse } from '../refusal'
import { refusedCall, restCall, type CallContext, type RestCalls } from '../restCalls'
import { deliveryOrder, openOrder, type DeliveryOrder } from '../sales/delivery/deliveryOrders'
import { customerRequest, setCustomer } from '../sales/openSale/changeSale'
import type { OpenSale } from '../sales/openSale/openSale'
import { customerName, customerOfSale } from '../sales/openSale/customerOfSale'
import { saleAnswer } from '../sales/openSale/saleAnswer'
import { suspendSale } from '../sales/openSale/suspendedSales'
import { plainInvoice } from '../sales/plainInvoice'
import { SELLING_RIGHTS } from '../sales/saleCall'
import { keepSale, saleAsShown, saleInProgress } from '../sales/sharedSale'
import { checkoutRequest, transactionTime, type CheckoutRequest } from '../sales/storedSale/checkoutDetails'
import { completeSale } from '../sales/storedSale/completeSale'
import { employeeName } from '../sales/storedSale/saleDocument'

const NO_ORDERS = 'This server keeps no sales orders and no quotations.'
const NO_MARKETPLACE = 'This server keeps no orders of the marketplace.'
const NO_COUNTER = 'This server has no payment counter.'

export const homeDelivery: RestCalls = {
  'sales/saveDeliveryRetailRestApi': restCall({
    verb: 'post',
    right: SELLING_RIGHTS,
    input: customerRequest,
    // The customer has to be on the sale before saveOrder runs, because no walk-in name is passed
    // here and an order without a name is refused. Without a customer_id, the customer that the
    // sale already has is used.
    async answer(context, request) {
      const sale = await saleAsShown(context)
      if (request.customer_id) await setCustomer(sale, request, context)
      return saveOrder(context, sale)
    }
  }),
  'sales/saveHDOrderRestApi': restCall({
    verb: 'post',
    right: SELLING_RIGHTS,
    input: z.object({
      deliveryCharge: field.orElse(field.money, 0),
      wcInfo: field.optional(z.object({ invoiceCustomerName: field.optionalText }))
    }),
    async answer(context, { deliveryCharge, wcInfo }) {
      // A charge of 0 passes, so clients may send the field. Any other amount is refused before
      // the cart is read.
      if (deliveryCharge) refuse('This server takes no delivery charge.')
      return saveOrder(context, await saleAsShown(context), wcInfo?.invoiceCustomerName)
    }
  }),

  /** The order becomes the sale in progress. */
  'sales/loadHDOrderRestApi': restCall({
    verb: 'post',
    right: SELLING_RIGHTS,
    input: z.object({ sale_id: field.id }),
    async answer(context, { sale_id }) {
      // Read before the cart is touched: if the order is gone or billed, the refusal leaves the
      // sale in progress as it was.
      const order = await openOrder(context.maindb, sale_id)
      // A cart that already holds this order stays as it is, so changes made since it was opened
      // are not overwritten. Otherwise the current sale must be suspended first, since the
      // assignment below replaces it.
      if (saleInProgress(context).delivery?.orderId !== sale_id) {
        await suspendSale(context)
        context.session.state.sale = order.saleDoc
      }
      return { data: await orderAnswer(context, order) }
    }
  }),

  'sales/completeDeliverySaleApiRestApi': restCall({
    verb: 'get',
    right: SELLING_RIGHTS,
    input: checkoutRequest.extend({
      sale_id: field.id,
      shippingDetails: z.preprocess(field.fromJson, checkoutRequest.shape.shippingDetails).optional()
    }),
    async answer(context, request) {
      // The number in the request is only compared with the cart; billOrder takes the sale from
      // the session. If the cart holds order 7 and the request names 8, nothing is billed.
      if (saleInProgress(context).delivery?.orderId !== request.sale_id) {
        // An order that is gone or billed is refused with that.
        await openOrder(context.maindb, request.sale_id)
        refuse('The cart does not hold this order. Please open it again.')
      }
      return billOrder(context, request)
    }
  }),
  'sales/completeHDOrder': restCall({ verb: 'post', right: SELLING_RIGHTS, input: checkoutRequest, answer: billOrder }),

  'sales/printHDOrderRestApi': refusedCall('post', 'This server prints an order when it is billed.'),
  'sales/quickHDOrder': refusedCall('post', 'Please pay the order with Quick Pay.'),
  'sales/getQuorvPendingSales': refusedCall('get', NO_MARKETPLACE),
  'salesPO/addPOtoCart': refusedCall('post', NO_MARKETPLACE),
  'sales/saveSOOrderRestApi': refusedCall('post', NO_ORDERS),
  'sales/loadSOOrderRestApi': refusedCall('post', NO_ORDERS),
  'sales/quickSOOrderRestApi': refusedCall('post', NO_ORDERS),
  'sales/completeSOOrderRestApi': refusedCall('post', NO_ORDERS),
  'sales/printSOOrderRestApi': refusedCall('post', NO_ORDERS),
  'sales/saveSQRestApi': refusedCall('post', NO_ORDERS),
  'sales/saveTwoTerminalOdersRestApi': refusedCall('get', NO_COUNTER),
  'sales/completeSale4TwoTerminalRestApi': refusedCall('get', NO_COUNTER),
  'sales/unsuspendOrders4TwoTerminalRestApi': refusedCall('get', NO_COUNTER)
}

/** A cart that came from an order takes that order's place. */
async function saveOrder(context: CallContext, sale: OpenSale, walkInName = '') {
  const { maindb, session } = context
  // These checks come before the first write, so a refused cart neither gets a new version nor
  // uses up an order number.
  if (!sale.lines.length) refuse('The cart is empty.')
  if (sale.edited || sale.loaded || sale.mode === 'return') refuse('Only a new sale can be sent for delivery.')
  // Gives it a new version, for the other tills that have it open.
  await keepSale(context)
  const customer = await customerOfSale(sale, maindb)
  // A customer on the sale wins over the walk-in name. With neither, the empty text falls through
  // to the refusal, which ends the call, so customer_name is never empty below.
  const customer_name =
    (customer ? customerName(customer) : walkInName) || refuse('Please select Customer for Delivery')
  // The replaced order must still be open: one that was billed or removed in the meantime is
  // refused here and not written again.
  const replaced = sale.delivery?.orderId && (await openOrder(maindb, sale.delivery.orderId))
  // A cart from order 12 is saved as 12 again, while a new cart draws the next "hd" number. This
  // comes after the last refusal, so no number is lost to one.
  const sale_id = replaced ? replaced.sale_id : await maindb.nextNumber('hd')
  const order = deliveryOrder(sale, { sale_id, customer_name, employee: employeeName(session.user), time: Date.now() })
  maindb.put(order)
  // The order holds the sale from now on. Left in the session, the same goods could be sold from
  // the cart as well.
  delete session.state.sale
  return { ...(await orderAnswer(context, order)), employee_id: session.user.name }
}

/**
 * Shapes an order like an invoice by running its saleDoc through the same answer as a sale in the
 * cart. The invoice number is empty because none exists before billing. The order's own fields are
 * spread last, so they win over those of the invoice.
 */
async function orderAnswer({ maindb, settings }: CallContext, order: DeliveryOrder) {
  const { _id, customer_name: customer, employee, sale_id, saleDoc, time } = order
  const sale = saleAnswer(saleDoc, settings, await customerOfSale(saleDoc, maindb))
  const transaction_time = transactionTime(time, settings)
  return { ...plainInvoice(sale, '', settings), _id, sale_id, customer, employee, transaction_time }
}

/**
 * Also answers sales/completeHDOrder directly, where no order number is sent, so it checks for
 * itself that the cart came from an order. The invoice number joins prefix and number: "A" and 15
 * give "A15".
 */
async function billOrder(context: CallContext, request: CheckoutRequest) {
  const sale = await saleAsShown(context)
  if (!sale.delivery) refuse('The cart holds no delivery order.')
  const stored = await completeSale(context, sale, request)
  return plainInvoice(stored, `${stored.prefix}${stored.num}`, context.settings)
}

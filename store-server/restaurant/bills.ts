/** From the KOTs of an order to its bill, and from the paid bill to the stored sale. */
import type { z } from 'zod'
import type { StoredDocument } from '../documents'
import * as field from '../fields'
import { hasRight } from '../people/permissions'
import { refuse } from '../refusal'
import type { CallContext } from '../restCalls'
import { customerOfSale } from '../sales/openSale/customerOfSale'
import { isBill, type OpenSale } from '../sales/openSale/openSale'
import { saleAnswer } from '../sales/openSale/saleAnswer'
import { saleInProgress } from '../sales/sharedSale'
import { checkoutRequest, transactionTime } from '../sales/storedSale/checkoutDetails'
import { completeSale } from '../sales/storedSale/completeSale'
import { employeeName } from '../sales/storedSale/saleDocument'
import { checkCartIsFree, fillCart } from './kots'
import { presentBill, storedBill } from './orderBill'
import { findOrder, isPrinted, orderRequest, removeOrder, type OrderKey, type TableOrder } from './tables'

/** What the view "checkout_order" lists. */
interface CheckoutOrderDocument extends StoredDocument {
  table_no: string
  order: TableOrder
}

export const orderCheckoutRequest = checkoutRequest.extend({ ...orderRequest.shape, checkNo: field.optionalText })

/** With what was changed on it before. */
export async function makeBill(context: CallContext, key: OrderKey): Promise<void> {
  checkCartIsFree(saleInProgress(context))
  const placed = await findOrder(context, key)
  if (!placed.order.Kots.length) refuse("Your table doesn't  contain any order")
  fillCart(context, await presentBill(context, placed, await storedBill(context, placed)))
}

/** For the guests to look at: nothing is stored but that they have it. */
export async function printBill(context: CallContext, key: OrderKey) {
  const { maindb, session, settings } = context
  const placed = await findOrder(context, key)
  if (!isPrinted(placed)) (placed.table.printedOrders ??= []).push(key.order_no)
  else if (!hasRight(session.permissions, 'salesRestaurant.multiplePrintBill'))
    refuse('Maximum trial has been exceeded, please contact Admin', 403)
  maindb.put(placed.table)
  const bill = await presentBill(context, placed, await storedBill(context, placed))
  return {
    ...saleAnswer(bill, settings, await customerOfSale(bill, maindb)),
    transaction_time: transactionTime(Date.now(), settings),
    employee: employeeName(session.user)
  }
}

export async function completeOrder(
  context: CallContext,
  sale: OpenSale,
  request: z.output<typeof orderCheckoutRequest>
) {
  const placed = await findOrder(context, request)
  if (!isBillOf(sale, request)) refuse('The cart does not hold the bill of this order. Choose "Make Bill".')

  const stored = await completeSale(context, { ...sale, loaded: undefined }, { ...request, chequeNo: request.checkNo })
  const paid: CheckoutOrderDocument = {
    _id: `checkoutOrder_${stored.sale_id}`,
    table_no: placed.table.table_no,
    order: { ...placed.order, invoice_id: stored.sale_id, invoice_time: stored.transaction_time, total: stored.total }
  }
  context.maindb.put(paid)
  removeOrder(context, placed)
  return stored
}

const isBillOf = (sale: OpenSale, { table_no, order_no }: OrderKey) =>
  isBill(sale) && sale.table?.tableNo === table_no && sale.table.order_no === order_no

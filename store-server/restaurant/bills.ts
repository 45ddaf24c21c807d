/** From the KOTs of an order to its bill, and from the paid bill to the stored sale. */
import { isDeepStrictEqual } from 'node:util'
import type { z } from 'zod'
import type { StoredDocument } from '../documents'
import * as field from '../fields'
import { hasRight } from '../people/permissions'
import { refuse } from '../refusal'
import { needRight, type CallContext } from '../restCalls'
import { customerOfSale } from '../sales/openSale/customerOfSale'
import { isBill, type OpenSale } from '../sales/openSale/openSale'
import { saleAnswer } from '../sales/openSale/saleAnswer'
import { openCart, saleInProgress } from '../sales/saleCall'
import { checkoutRequest, transactionTime } from '../sales/storedSale/checkoutDetails'
import { completeSale } from '../sales/storedSale/completeSale'
import { employeeName } from '../sales/storedSale/saleDocument'
import { atItsPrice, findKot, mergedLines, withChangesOf } from './kotLines'
import { checkCartIsFree, fillCart, loadedFrom, saleOfLines, versionsOf } from './kots'
import {
  findOrder,
  isPrinted,
  orderRequest,
  readPayments,
  removeOrder,
  type OrderKey,
  type PlacedOrder,
  type TableOrder
} from './tables'

/** What the view "checkout_order" lists. */
interface CheckoutOrderDocument extends StoredDocument {
  table_no: string
  order: TableOrder
}

export const orderCheckoutRequest = checkoutRequest.extend({ ...orderRequest.shape, checkNo: field.optionalText })

/**
 * A bill that is made again keeps what was changed on it. Only after a change of the KOTs is it
 * filled anew, and the changes are carried over.
 */
export async function makeBill(context: CallContext, key: OrderKey): Promise<void> {
  const before = saleInProgress(context)
  checkCartIsFree(before)
  const bill = await billOf(context, await findOrder(context, key))
  if (!isBillOf(before, key)) return fillCart(context, bill)
  before.customer_id ??= bill.customer_id
  // Who has emptied the bill wants to begin it again.
  const isBegunAgain = !before.lines.length
  if (!isBegunAgain && isDeepStrictEqual(before.loaded?.versions, bill.loaded?.versions)) return
  const lines = isBegunAgain ? bill.lines : withChangesOf(before, bill.lines)
  fillCart(context, { ...before, lines, lastLine: lines.length, loaded: bill.loaded })
}

/** For the guests to look at: nothing is stored but that they have it. */
export async function printBill(context: CallContext, key: OrderKey) {
  const { maindb, session, settings } = context
  const placed = await findOrder(context, key)
  if (!isPrinted(placed)) (placed.table.printedOrders ??= []).push(key.order_no)
  else if (!hasRight(session.permissions, 'salesRestaurant.multiplePrintBill'))
    refuse('Maximum trial has been exceeded, please contact Admin', 403)
  maindb.put(placed.table)
  const bill = await billOf(context, placed)
  return {
    ...saleAnswer(bill, settings, await customerOfSale(bill, maindb)),
    transaction_time: transactionTime(Date.now(), settings),
    employee: employeeName(session.user)
  }
}

export async function completeOrder(context: CallContext, request: z.output<typeof orderCheckoutRequest>) {
  needRight(context, ['tables.takePayment'])
  const placed = await findOrder(context, request)
  const { loaded, ...sale } = await openCart(context)
  if (!isBillOf({ ...sale, loaded }, request))
    refuse('The cart does not hold the bill of this order. Choose "Make Bill".')
  if (!isDeepStrictEqual(loaded?.versions, versionsOf(placed.order.Kots)))
    refuse(
      'The KOTs of this order have changed since the bill was made. Go back and choose "Make Bill" again: the payments stay.'
    )

  const stored = await completeSale(context, sale, { ...request, chequeNo: request.checkNo })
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

async function billOf(context: CallContext, placed: PlacedOrder): Promise<OpenSale> {
  const { Kots } = placed.order
  if (!Kots.length) refuse("Your table doesn't  contain any order")
  const kots = await Promise.all(Kots.map(({ sale_id }) => findKot(context, sale_id)))
  const lines = mergedLines(
    kots.flatMap(kot => kot.lines),
    atItsPrice
  )
  const bill: OpenSale = { ...saleOfLines(placed, lines), loaded: loadedFrom('bill', Kots, lines) }
  await readPayments(context, bill)
  return bill
}

/**
 * The bill of a table and a delivery can be open on several tills. Each lives once, with its order: a call takes it from
 * there, and lays it back when it has changed. A session only says which one its till has open.
 */
import { isDeepStrictEqual } from 'node:util'
import { ChangedMeanwhile } from '../refusal'
import type { CallContext } from '../restCalls'
import { keepBill, presentBill, storedBill } from '../restaurant/orderBill'
import { orderIfOpen, orderOf } from '../restaurant/tables'
import { deliveryIfOpen, keepDelivery } from './delivery/deliveryOrders'
import { isBill, isShared, newSale, type OpenSale } from './openSale/openSale'
import { checkShown, nextVersion } from './openSale/saleVersion'

/** Where a shared sale lives. */
interface Home {
  stored?: OpenSale
  present(): OpenSale | Promise<OpenSale>
  keep(sale: OpenSale): void | Promise<void>
}

/** Nothing when its order was paid or cancelled. */
async function homeOf(context: CallContext, sale: OpenSale): Promise<Home | undefined> {
  if (isBill(sale)) {
    const placed = await orderIfOpen(context, orderOf(sale))
    if (!placed) return undefined
    return {
      stored: storedBill(placed),
      present: () => presentBill(context, placed),
      keep: changed => keepBill(context, placed, changed)
    }
  }
  const order = await deliveryIfOpen(context.maindb, sale.delivery!.orderId!)
  return (
    order && { stored: order.saleDoc, present: () => order.saleDoc, keep: kept => keepDelivery(context, order, kept) }
  )
}

export const saleInProgress = ({ session }: CallContext): OpenSale => (session.state.sale ??= newSale())

/** For a call that only looks, or that leaves this sale for another one. */
export async function anySale(context: CallContext): Promise<OpenSale> {
  const sale = saleInProgress(context)
  if (!isShared(sale)) return sale
  const home = await homeOf(context, sale)
  return (context.session.state.sale = (await home?.present()) ?? newSale())
}

/** For a call that adds something: two waiters who each add a dish are both right. */
export async function openSale(context: CallContext): Promise<OpenSale> {
  const wasShared = isShared(saleInProgress(context))
  const sale = await anySale(context)
  if (wasShared && !isShared(sale))
    throw new ChangedMeanwhile('This order is not open any more: it was paid or cancelled on another device.')
  return sale
}

/** For a call that changes what its till shows. */
export async function saleAsShown(context: CallContext): Promise<OpenSale> {
  const sale = await openSale(context)
  checkShown(context, sale)
  return sale
}

/** Comes before the answer, which names the version. */
export async function keepSale(context: CallContext): Promise<void> {
  const sale = saleInProgress(context)
  const home = isShared(sale) && (await homeOf(context, sale))
  if (!home || (sale.version && isDeepStrictEqual(asStored(home.stored), asStored(sale)))) return
  sale.version = nextVersion(sale.version, context.session.cartsId)
  await home.keep(sale)
}

const asStored = (sale?: OpenSale): unknown => sale && JSON.parse(JSON.stringify(sale))

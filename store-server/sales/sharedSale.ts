/**
 * The bill of a table and a delivery can be open on several tills. Each lives once, with its order: a call takes it from
 * there, and lays it back when it has changed. A session only says which one its till has open.
 */
import { isDeepStrictEqual } from 'node:util'
import { ORDER_CLOSED } from '../../src/cart/serverSale'
import { CHANGED_MEANWHILE, refuse } from '../refusal'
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
    const stored = await storedBill(context, placed)
    return {
      stored,
      present: () => presentBill(context, placed, stored),
      keep: changed => keepBill(context, placed, changed, stored)
    }
  }
  const order = await deliveryIfOpen(context.maindb, sale.delivery!.orderId!)
  return (
    order && { stored: order.saleDoc, present: () => order.saleDoc, keep: kept => keepDelivery(context, order, kept) }
  )
}

export const saleInProgress = ({ session }: CallContext): OpenSale => (session.state.sale ??= newSale())

/** As all tills have it. When its order was paid or cancelled, a new one begins. */
export async function presentSale(context: CallContext): Promise<OpenSale> {
  const sale = saleInProgress(context)
  if (!isShared(sale)) return sale
  const home = await homeOf(context, sale)
  return (context.session.state.sale = (await home?.present()) ?? newSale())
}

/** For a call that adds something: two waiters who each add a dish are both right. */
export async function stillOpenSale(context: CallContext): Promise<OpenSale> {
  const wasShared = isShared(saleInProgress(context))
  const sale = await presentSale(context)
  if (wasShared && !isShared(sale)) refuse(ORDER_CLOSED, CHANGED_MEANWHILE)
  return sale
}

/** For a call that changes what its till shows. */
export async function saleAsShown(context: CallContext): Promise<OpenSale> {
  const sale = await stillOpenSale(context)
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

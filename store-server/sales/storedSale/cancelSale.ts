import { refuseUnitsInStock } from '../../items/catalogueIndex'
import type { CallContext } from '../../restCalls'
import { isMadeToOrder } from '../openSale/openSale'
import { undoBooking } from './bookSale'
import { findStoredSale, reopenSale } from './reopenSale'
import type { SaleDocument } from './saleDocument'

/** Gives stock and credit back. A rejected sale stays in the detailed reports; a deleted one is in none. */
export async function cancelSale(context: CallContext, saleId: number, mark: { bRejected: true } | { deleted: '1' }) {
  context.maindb.put({ ...(await takeOutOfBooks(context, saleId)), ...mark })
}

/** Stock and credit are as before the sale. Gives its document, for the caller to mark or to replace. */
export async function takeOutOfBooks(context: CallContext, saleId: number): Promise<SaleDocument> {
  const { maindb, shop } = context
  const stored = await findStoredSale(maindb, saleId)
  const sale = await reopenSale(context, stored)
  await refuseUnitsInStock(shop, sale.lines)
  const lines = sale.lines.filter(line => !isMadeToOrder(line, shop))
  await undoBooking(maindb, stored, { ...sale, lines })
  return stored
}

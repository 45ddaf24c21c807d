import type { CallContext } from '../../restCalls'
import { roundingOf } from '../openSale/saleAnswer'
import { undoBooking } from './bookSale'
import { reopenSale } from './reopenSale'
import { storedSale } from './storedReceipt'

/** Gives stock and credit back. A rejected sale stays in the detailed reports; a deleted one is in none. */
export async function cancelSale(context: CallContext, saleId: number, mark: { bRejected: true } | { deleted: '1' }) {
  const { maindb, settings } = context
  const stored = await storedSale(context, saleId)
  await undoBooking(maindb, stored, await reopenSale(maindb, settings, stored), roundingOf(settings))
  maindb.put({ ...stored, ...mark })
}

import type { CallContext } from '../../restCalls'
import { suspendSale } from '../openSale/suspendedSales'
import { findStoredSale, reopenSale } from './reopenSale'

/** Makes a stored sale the sale in progress. A cart that was begun is parked; another stored sale just stays as it is stored. */
export async function openStoredSale(context: CallContext, saleId: number): Promise<void> {
  const { maindb, session } = context
  const sale = await reopenSale(context, await findStoredSale(maindb, saleId))
  if (!session.state.sale?.edited) await suspendSale(context)
  session.state.sale = sale
}

import { refuse } from '../../refusal'
import type { CallContext } from '../../restCalls'
import { suspendSale } from '../openSale/suspendedSales'
import { reopenSale } from './reopenSale'
import type { SaleDocument } from './saleDocument'

/** Makes a stored sale the sale in progress. A cart that was begun is parked; another stored sale just stays as it is stored. */
export async function openStoredSale(context: CallContext, saleId: number): Promise<void> {
  const { maindb, settings, session } = context
  const stored = await maindb.get<SaleDocument>(`sale_${saleId}`)
  if (!stored) refuse('There is no such sale.')
  const sale = await reopenSale(maindb, settings, stored)
  if (!session.state.sale?.edited) await suspendSale(context)
  session.state.sale = sale
}

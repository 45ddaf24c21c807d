import type { CustomerDocument } from '../../documents'
import type { CallContext } from '../../restCalls'
import { saleAnswer } from '../openSale/saleAnswer'
import { receiptFields } from './checkoutDetails'
import { findStoredSale, storedCart, storedPayments } from './reopenSale'
import { SALE_HEADER, splitFields } from './transactionFields'

/** A stored sale as its checkout answered it. The sale in progress stays as it is. */
export async function storedReceipt(context: CallContext, saleId: number) {
  const { maindb, settings } = context
  const stored = await findStoredSale(maindb, saleId)
  const header = splitFields(SALE_HEADER, stored.sales_info)
  const payments = storedPayments(stored).filter(({ dp }) => !dp)
  const sale = { ...(await storedCart(context, stored)), payments }
  const customer = await maindb.get<CustomerDocument>(`customer_${sale.customer_id}`)
  return {
    ...saleAnswer(sale, settings, customer),
    ...(header.customer && { customer: header.customer, customerGSTIN: header.GSTIN }),
    ...receiptFields(stored, sale.edited!, settings),
    employee: header.employee,
    print_after_sale: false
  }
}

import { z } from 'zod'
import { refusedCall, restCall, type CallContext, type RestCalls } from '../restCalls'
import { plainInvoice } from '../sales/plainInvoice'
import { SELLING_RIGHTS } from '../sales/saleCall'
import { storedSaleId } from '../sales/storedSale/checkoutDetails'
import { storedReceipt } from '../sales/storedSale/storedReceipt'
import { takings } from '../sales/storedSale/takings'

const OWN_NUMBERS = 'This server gives out the invoice numbers itself.'
const BY_RECEIPT = 'This server gives out a stored sale as its receipt.'

type Invoice = Awaited<ReturnType<typeof storedInvoice>>

/** The sale in progress stays as it is. */
const oneSale = (shown: (sale: Invoice, context: CallContext) => Invoice) =>
  restCall({
    verb: 'get',
    right: SELLING_RIGHTS,
    onlyReads: true,
    input: z.object({ saleid: storedSaleId }),
    async answer(context, { saleid }) {
      const data = shown(await storedInvoice(context, saleid), context)
      const taxesData = data.cart.flatMap(({ item_id, taxes }) => taxes.map(tax => ({ item_id, ...tax })))
      return { data: { ...data, taxesData } }
    }
  })

export const salesHistory: RestCalls = {
  'sales/manageRestApi': restCall({ verb: 'get', right: SELLING_RIGHTS, onlyReads: true, answer: takings }),
  'sales/receiptRestApi': oneSale(sale => sale),
  /** An invoice lists payments as what is taken off its total. */
  'sales/invoiceRestApi': oneSale(sale => ({
    ...sale,
    payments: sale.payments.map(payment => ({ ...payment, payment_amount: -payment.payment_amount }))
  })),
  'sales/printReceiptApi': {
    ...oneSale((sale, { push }) => {
      push('printSalesReceipt', { ...sale, print_after_sale: true })
      return sale
    }),
    // Repeated by the browser, it would print once more.
    onlyReads: undefined
  },
  'sales/getSaleByIdApi': refusedCall('get', BY_RECEIPT),
  'sales/getSaleDocByID': refusedCall('get', BY_RECEIPT),
  'sales/deleteSale': refusedCall('delete', 'A stored sale is deleted in its edit window.'),
  'sales/deleteWholeSaleRestApi': refusedCall('get', 'This server does not delete all sales at once.'),
  'sales/setInvoiceNumberEnabledRestApi': refusedCall('post', OWN_NUMBERS),
  'sales/setInvoiceNumberRestApi': refusedCall('get', OWN_NUMBERS)
}

async function storedInvoice(context: CallContext, saleId: number) {
  const sale = await storedReceipt(context, saleId)
  return plainInvoice(sale, `${sale.prefix}${sale.num}`, context.settings)
}

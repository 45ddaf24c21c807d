import { z } from 'zod'
import { Refusal } from '../refusal'
import { restCall, type RestCalls } from '../restCalls'
import { cancelSale } from '../sales/storedSale/cancelSale'
import { storedSaleId } from '../sales/storedSale/checkoutDetails'
import { storedReceipt } from '../sales/storedSale/storedReceipt'

const RECEIPT_RIGHTS = [
  'sales.makeSale',
  'sales.makeReturn',
  'takeAway.makeSale',
  'tables.takePayment',
  'payments.view',
  'reports.view'
] as const

const oneSale = z.object({ saleId: storedSaleId })

export const storedSales: RestCalls = {
  'sales/printSaleRestApi': restCall({
    verb: 'get',
    right: RECEIPT_RIGHTS,
    input: oneSale,
    answer: (context, { saleId }) => storedReceipt(context, saleId)
  }),

  /** The ids are named by their places: "0", "1" … */
  'sales/printMultipleSaleRestApi': restCall({
    verb: 'get',
    right: RECEIPT_RIGHTS,
    input: z.record(z.string(), storedSaleId),
    answer: (context, ids) => Promise.all(Object.values(ids).map(saleId => storedReceipt(context, saleId)))
  }),

  'sales/rejectSale': restCall({
    verb: 'put',
    right: 'sales.makeReturn',
    input: oneSale,
    async answer(context, { saleId }) {
      try {
        await cancelSale(context, saleId, { bRejected: true })
        return 'The sale was rejected.'
      } catch (error) {
        // Refused before anything is undone.
        if (error instanceof Refusal) return { error: error.message }
        throw error
      }
    }
  })
}

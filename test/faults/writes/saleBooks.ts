/** The day's sales as the books have them, and what they must have done to numbers, stock and credit. */
import type { CustomerDocument, InventoryDocument } from '../../../store-server/documents'
import { SALE_ON_CREDIT } from '../../../store-server/sales/openSale/openSale'
import type { SaleDocument } from '../../../store-server/sales/storedSale/saleDocument'
import { SALE_HEADER, SALE_LINE, splitFields } from '../../../store-server/sales/storedSale/transactionFields'
import { differs, ofType, sumOf, type Books, type Job } from '../kindOfWrite'

export const goodsKey = (ids: (number | string)[]) =>
  [...new Set(ids.map(Number))].sort((one, other) => one - other).join('+')

export function newSales({ after, before }: Books) {
  const old = new Set(before.map(({ _id }) => _id))
  return ofType<SaleDocument>(after, 'sale')
    .filter(({ _id }) => !old.has(_id))
    .map(sale => {
      const lines = sale.sale_items.map(line => splitFields(SALE_LINE, line))
      const payments = JSON.parse(sale.payments) as { payment_type: string; payment_amount: number }[]
      return {
        head: splitFields(SALE_HEADER, sale.sales_info),
        key: goodsKey(lines.map(({ item_id }) => item_id)),
        quantityOf: (id: number) =>
          sumOf(lines.filter(({ item_id }) => Number(item_id) === id).map(line => Number(line.quantity_purchased))),
        paid: sumOf(payments.map(payment => payment.payment_amount)),
        credit: sumOf(
          payments.filter(({ payment_type }) => payment_type === SALE_ON_CREDIT).map(payment => payment.payment_amount)
        )
      }
    })
}

export function saleBreaches({ after, before }: Books, jobs: Job[]): Record<string, number> {
  const sales = newSales({ after, before })
  const earlier = new Map(before.map(document => [document._id, document]))
  const numbers = ofType<SaleDocument>(after, 'sale').map(sale => Number(splitFields(SALE_HEADER, sale.sales_info).num))
  const stockFigures = ({ quantity, stock, transactions }: InventoryDocument) => [
    quantity,
    sumOf(Object.values(stock).map(entry => entry.quantity)),
    sumOf(Object.values(transactions).map(movement => movement.trans_inventory))
  ]
  return {
    straySales: sales.filter(({ key }) => !jobs.some(job => job.key === key)).length,
    invoiceNumbers: numbers
      .sort((one, other) => one - other)
      .filter((number, place) => place && number !== numbers[place - 1] + 1).length,
    stock: ofType<InventoryDocument>(after, 'inventory').filter(inventory => {
      const sold = sumOf(sales.map(sale => sale.quantityOf(Number(inventory._id.split('_')[1]))))
      const figuresBefore = stockFigures(earlier.get(inventory._id) as InventoryDocument)
      return stockFigures(inventory).some((figure, place) => differs(figuresBefore[place] - figure, sold))
    }).length,
    credit: ofType<CustomerDocument>(after, 'customer').filter(({ _id, credit_balance }) => {
      const credit = sumOf(sales.filter(({ head }) => `customer_${head.customer_id}` === _id).map(sale => sale.credit))
      return differs(Number(credit_balance) - Number((earlier.get(_id) as CustomerDocument).credit_balance), credit)
    }).length
  }
}

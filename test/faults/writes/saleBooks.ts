/** The day's sales as the books have them, and what they must have done to numbers, stock and credit. */
import { SALE_ON_CREDIT } from '../../../store-server/sales/openSale/openSale'
import type { SaleDocument } from '../../../store-server/sales/storedSale/saleDocument'
import { SALE_HEADER, SALE_LINE, splitFields } from '../../../store-server/sales/storedSale/transactionFields'
import { newOfType, ofType, sumOf, type Books, type Job, type Movement } from '../kindOfWrite'

/**
 * Order and repeats make no difference, and text counts as its number: 12, '3' and 12 give '3+12'.
 * Sorting by difference keeps 3 before 12, which sorting as text would not.
 */
export const goodsKey = (ids: (number | string)[]) =>
  [...new Set(ids.map(Number))].sort((one, other) => one - other).join('+')

export function newSales(books: Books) {
  return newOfType<SaleDocument>(books, 'sale').map(sale => {
    const lines = sale.sale_items.map(line => splitFields(SALE_LINE, line))
    const payments = JSON.parse(sale.payments) as { payment_type: string; payment_amount: number }[]
    return {
      head: splitFields(SALE_HEADER, sale.sales_info),
      lines,
      key: goodsKey(lines.map(({ item_id }) => item_id)),
      // Adds up all lines of the item, so goods that were split over two lines still count in
      // full; an item that is not on the bill has no lines to add.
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
  // Takes all sales, not just the new ones, so that a gap or repeat between the morning's last
  // invoice and the day's first is seen too. Sorted, each number must be one above its neighbour:
  // 7, 8, 8, 10 counts two breaches, the second 8 and the 10. The first has no neighbour and is
  // passed over.
  const numbers = ofType<SaleDocument>(after, 'sale').map(sale => Number(splitFields(SALE_HEADER, sale.sales_info).num))
  return {
    straySales: sales.filter(({ key }) => !jobs.some(job => job.key === key)).length,
    invoiceNumbers: numbers
      .sort((one, other) => one - other)
      .filter((number, place) => place && number !== numbers[place - 1] + 1).length
  }
}

/**
 * Only the part on credit raises the customer's balance; sold goods leave the stock, hence the
 * minus.
 */
export const saleMovements = (books: Books): Movement[] =>
  newSales(books).flatMap(({ credit, head, lines }) => [
    { of: `customer_${head.customer_id}`, by: credit },
    ...lines.map(line => ({ of: `inventory_${line.item_id}`, by: -Number(line.quantity_purchased) }))
  ])

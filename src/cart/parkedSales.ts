import type { SuspendedSale } from './salesServerApis'

/** A shop's store server answers the list itself, a restaurant's may wrap it. Both may name the sales of tables in it. */
export type ParkedAnswer = (SuspendedSale[] | { susSales: { suspended_sales: SuspendedSale[] } }) & {
  data4tableSales?: { sale_id: number }[]
}

/** Leaves out what tables have ordered, because that is not resumed at the counter. */
export function parkedSales(answer: ParkedAnswer): SuspendedSale[] {
  const sales = 'susSales' in answer ? answer.susSales.suspended_sales : answer
  return sales.filter(({ sale_id }) => !answer.data4tableSales?.some(ofTable => ofTable.sale_id === sale_id))
}

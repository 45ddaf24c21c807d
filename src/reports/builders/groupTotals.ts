/*
 * Turns the sums of a tally into what reports show: texts with currency for the totals, rounded
 * numbers for a group. Delivery charges are in neither, so a report that shows them adds them
 * itself.
 */
import type { Sums } from './groupings'
import type { ReportTotals } from './reportRecords'
import type { Run } from './reportRun'

/** "stored": the sum of the profits that the sales noted; "margin": subtotal less cost. */
export type Profit = 'stored' | 'margin'

/**
 * With subtotal 100, cost 60 and noted profits of 35, "stored" gives 35 and "margin" gives 40.
 */
export const totalTexts = ({ subtotal, total, tax, cost, profit }: Sums, by: Profit, { money }: Run): ReportTotals => ({
  subtotal: money(subtotal),
  total: money(total),
  tax: money(tax),
  cost: money(cost),
  profit: money(by === 'stored' ? profit : subtotal - cost)
})

export const roundedSums = ({ quantity, subtotal, total, tax, cost, profit }: Sums, { round }: Run) => ({
  quantity: round(quantity),
  subtotal: round(subtotal),
  total: round(total),
  tax: round(tax),
  cost: round(cost),
  profit: round(profit)
})

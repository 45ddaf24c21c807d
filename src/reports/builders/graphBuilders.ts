/** One value for each group. */
import * as by from './groupings'
import { roundedSums, totalTexts, type Profit } from './groupTotals'
import { mapInSlices } from './inSlices'
import type { GraphReportResult, ReportTotals } from './reportRecords'
import { startRun, type Builder, type Run } from './reportRun'

/**
 * Describes one graph as data; `graph` turns it into a builder, and what is left out falls back to
 * the label and the rounded total of each group.
 */
interface Graph {
  title: string
  grouping: by.Grouping
  /**
   * Decides only the profit in the totals, not the values of the groups.
   */
  profit: Profit
  /** The rounded total, unless told otherwise. */
  value?(group: by.Group, run: Run): number | string
  /** What `data` holds of a group, where it is not its label and value. */
  entry?(group: by.Group, run: Run): [string, unknown]
  /** Second names of the labels and the values. */
  alias?: { lab: string; val?: string }
  /**
   * Spread into the result as it stands, so the keys are the field names that the reader of the
   * result gets.
   */
  axes?: Record<string, string>
  /**
   * Spread after the usual totals, so a field of the same name would replace theirs.
   */
  moreTotals?(totals: by.Sums, run: Run): Partial<ReportTotals>
}

/**
 * The outer call only keeps the description; the work starts when the returned builder is called.
 * It tallies the bills into groups, makes the labels and values from them, and adds the totals.
 */
const graph =
  (graph: Graph): Builder<GraphReportResult> =>
  async (parameters, source) => {
    const run = startRun(parameters, source)
    const { groups, totals } = await by.tally(graph.grouping, run)
    // `lab` and `val` belong together by place: both follow the order of `groups`, which
    // `mapInSlices` keeps.
    const lab = groups.map(({ label }) => label)
    // `??` lets a value of 0 or an empty text stand; only a missing one is replaced by the rounded
    // total.
    const val = await mapInSlices(groups, group => graph.value?.(group, run) ?? run.round(group.total))
    // An alias repeats the same arrays under a second name, beside `lab` and `val`. `data` is
    // keyed by label instead, so groups with equal labels share one entry there, that of the last.
    const { alias } = graph
    return {
      ...run.head,
      ...graph.axes,
      ...(alias && { [alias.lab]: lab }),
      ...(alias?.val && { [alias.val]: val }),
      title: graph.title,
      lab,
      val,
      data: Object.fromEntries(groups.map((group, place) => graph.entry?.(group, run) ?? [lab[place], val[place]])),
      summary_data: { ...totalTexts(totals, graph.profit, run), ...graph.moreTotals?.(totals, run) }
    }
  }

export const graphBuilders = {
  salesGraphRep: graph({
    title: 'Sales Graphical Report',
    grouping: by.byDay,
    profit: 'margin',
    axes: { xaxis_label: 'Date', yaxis_label: 'Revenue' },
    // Each day holds a record of all its figures instead of one value. The delivery charge is
    // added here because `roundedSums` leaves it out.
    entry: (day, run) => [
      day.label,
      { date: day.label, ...roundedSums(day, run), deliveryCharge: run.round(day.deliveryCharge) }
    ],
    moreTotals: ({ deliveryCharge }, { money }) => ({ deliveryCharge: money(deliveryCharge) })
  }),
  catGraphRep: graph({ title: 'Categories Graphical Report', grouping: by.byCategory, profit: 'stored' }),
  custGraphRep: graph({
    title: 'Customers Graphical Report',
    grouping: by.byCustomer,
    profit: 'margin',
    axes: { xaxis_label: 'Revenue' }
  }),
  empGraphRep: graph({ title: 'Employees Graphical Report', grouping: by.byEmployee, profit: 'margin' }),
  disGraphRep: graph({
    title: 'Discounts Graphical Report',
    grouping: by.byDiscount,
    profit: 'stored',
    axes: { xaxis_lebel: 'Discount Percent', yaxis_label: 'Count' },
    // Counts lines, not money: three lines at 10 percent with a weight of 1 give 3.
    value: ({ count }) => count
  }),
  itemsGraphRep: graph({
    title: 'Items Graphical Report',
    grouping: by.byItem('name'),
    profit: 'stored',
    axes: { xaxis_label: 'Revenue', yaxis_label: 'Items' },
    alias: { lab: 'items' }
  }),
  paymentsGraphRep: graph({
    title: 'Payments Graphical Report',
    grouping: by.byPaymentType,
    profit: 'margin',
    axes: { xaxis_label: 'Payment Type', yaxis_label: 'Revenue' },
    alias: { lab: 'paylabels', val: 'payamount' },
    // A text of the unrounded sum, so 10.5 becomes "10.5".
    value: ({ total }) => String(total)
  }),
  taxesGraphRep: graph({
    title: 'Taxes Graphical Report',
    grouping: by.byTaxRate,
    profit: 'margin',
    alias: { lab: 'tax', val: 'taxdata' },
    // `byTaxRate` adds nothing to the `total` of a group, so the usual value would be 0 for every
    // rate.
    value: ({ tax }, { round }) => round(tax),
    // The key in `data` is the percent alone, as "18%", while the label in `lab` also has the name
    // of the tax.
    entry: ({ percent, tax }, { round }) => [`${percent}%`, round(tax)],
    // Stays a plain number here, where the sales graph gives a text with the currency.
    moreTotals: ({ deliveryCharge }) => ({ deliveryCharge })
  }),
  /** Only the store server runs this one. */
  supGraphRep: graph({
    title: 'Suppliers Graphical Report',
    grouping: by.bySupplier,
    profit: 'stored',
    alias: { lab: 'suplabs', val: 'supdata' }
  })
}

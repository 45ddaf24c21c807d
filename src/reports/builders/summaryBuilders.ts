/** One row for each group. */
import { entriesOf } from '../../transactions/documents/fieldKinds'
import type { TaxAmounts } from '../../transactions/documents/fieldOrders'
import * as by from './groupings'
import { roundedSums, totalTexts, type Profit } from './groupTotals'
import { mapInSlices } from './inSlices'
import type { ReportRow, ReportTotals, RepoStruct, SummaryReportResult } from './reportRecords'
import { amount, GST_NAMES, startRun, type Builder, type Run } from './reportRun'

interface Summary {
  title: string
  grouping: by.Grouping
  /**
   * Reaches `totalTexts` alone; `roundedSums` gets no such choice for the rows.
   */
  profit: Profit
  /** What a result says of its columns. The screen has its own titles, in `table/deviceLayouts.ts`. */
  headers: string[]
  row(group: by.Group, run: Run): ReportRow
  /**
   * Spread after the usual totals, so a field of the same name replaces theirs. The rows are
   * finished by then and may be summed.
   */
  moreTotals?(totals: by.Sums, run: Run, rows: ReportRow[]): Partial<ReportTotals>
  /** Result field to row field: columns that the result has as lists too. */
  lists?: Record<string, string>
}

/**
 * Turns a description into a builder. Each call starts its own run, has all bills tallied into
 * groups, makes a row of each group and takes the totals from the tally, not from the rows.
 */
const summary =
  (summary: Summary): Builder<SummaryReportResult> =>
  async (parameters, source) => {
    const run = startRun(parameters, source)
    const { groups, totals } = await by.tally(summary.grouping, run)
    const data = await mapInSlices(groups, group => summary.row(group, run))
    const lists = Object.entries(summary.lists ?? {}).map(
      ([list, field]) => [list, data.map(row => row[field])] as const
    )
    // The lists come first, so one that bore the name of a fixed field, such as `data`, would give
    // way to it.
    return {
      ...Object.fromEntries(lists),
      ...run.head,
      title: summary.title,
      subtitle: run.subtitle,
      headers: summary.headers,
      data,
      summary_data: { ...totalTexts(totals, summary.profit, run), ...summary.moreTotals?.(totals, run, data) }
    }
  }

/** The usual summary: what a group is called, and its money. */
const ofMoney = (title: string, grouping: by.Grouping, header: string, field: string): Summary => ({
  title,
  grouping,
  profit: 'stored',
  headers: [header, 'Count', 'Subtotal', 'Total', 'Tax', 'Cost', 'Profit'],
  // The label goes under the name in `field`, ahead of the sums: a sum of that same name would
  // overwrite it.
  row: (group, run) => ({ [field]: group.label, ...roundedSums(group, run) })
})

const ofTaxes = {
  title: 'Taxes Summary Report',
  profit: 'stored',
  headers: ['Tax Percent', 'Count', 'Subtotal', 'Total', 'Tax']
} satisfies Partial<Summary>

/**
 * The delivery charge joins after subtotal and tax are rounded together. With two decimals,
 * 100.004 and 18.004 make 118.01, and a charge of 20 gives 138.01, though the columns beside it
 * show 100 and 18.
 */
const taxRow = ({ label, quantity, subtotal, tax, deliveryCharge }: by.Group, { round }: Run) => ({
  percent: label,
  quantity: round(quantity),
  subtotal: round(subtotal),
  total: round(round(subtotal + tax) + deliveryCharge),
  tax: round(tax)
})

/**
 * The parameters choose what is grouped. "purchase" anywhere in the sale type, in capitals or not,
 * means purchases, and anything else means sales. `kind` stands after the spread so that it holds
 * over one from `byItem`.
 */
function ofItems({ sale_type = '', groupBy }: RepoStruct): Summary {
  const kind = /purchase/i.test(sale_type) ? 'purchase' : 'sale'
  const grouping = { ...by.byItem(groupBy === 'hsn' ? 'hsn' : 'name'), kind } as const
  return {
    ...ofMoney('Items Summary Report', grouping, 'Item', 'item'),
    // Purchases have no cost to take off, and no profit.
    profit: kind === 'sale' ? 'margin' : 'stored',
    // `hsn` and `taxP` are read from the group's `firstLine` alone, while the money covers the
    // whole group. Taxes of 9 and 9 percent on that line give a `taxP` of 18.
    row: (item, run) => ({
      item: item.label,
      hsn: item.firstLine?.hsn,
      ...roundedSums(item, run),
      taxes: gstAmounts(name => item.taxes?.[name], item.tax, run),
      taxP: entriesOf(item.firstLine?.itemTaxList).reduce((sum, { percent }) => sum + amount(percent), 0)
    }),
    // Each tax is summed from the rounded rows, so it agrees with the column above it: three rows
    // of 1.004 show 1 each and give 3, not 3.01. `Total` and `total` come from the unrounded sums.
    moreTotals: ({ subtotal, tax }, run, rows) => ({
      total: run.money(subtotal + tax),
      taxes: gstAmounts(name => rows.reduce((sum, { taxes }) => sum + (taxes as TaxAmounts)[name], 0), tax, run)
    })
  }
}

/**
 * All four names are present in the result, with 0 for a tax that the group lacks; the sums over
 * the rows rely on that. A tax of another name shows in `Total` alone.
 */
function gstAmounts(amountOf: (name: string) => number | undefined, tax: number, { round }: Run): TaxAmounts {
  return { ...Object.fromEntries(GST_NAMES.map(name => [name, round(amountOf(name))])), Total: round(tax) }
}

/**
 * Described anew at each call, since the grouping depends on the parameters.
 */
const itemsSumRep: Builder<SummaryReportResult> = (parameters, source) =>
  summary(ofItems(parameters))(parameters, source)

export const summaryBuilders = {
  salesSumRep: summary({
    ...ofMoney('Sales Summary Report', by.byDay, 'Date', 'date'),
    row: (day, run) => ({ date: day.label, ...roundedSums(day, run), deliveryCharge: run.round(day.deliveryCharge) }),
    moreTotals: ({ deliveryCharge }, { money }) => ({ deliveryCharge: money(deliveryCharge) })
  }),
  catSummRep: summary({
    ...ofMoney('Categories Summary Report', by.byCategory, 'Category', 'category'),
    lists: {
      cat: 'category',
      quant: 'quantity',
      total: 'total',
      profit: 'profit',
      sub: 'subtotal',
      cost: 'cost',
      tax: 'tax'
    }
  }),
  custSumRep: summary(ofMoney('Customers Summary Report', by.byCustomer, 'Customer', 'customer')),
  empSumRep: summary(ofMoney('Employees Summary Report', by.byEmployee, 'Employee', 'employee')),
  disSumRep: summary({
    title: 'Discounts Summary Report',
    grouping: by.byDiscount,
    profit: 'stored',
    headers: ['Discount Percent', 'Count'],
    row: ({ label, count }) => ({ discount: label, count })
  }),
  itemsSumRep,
  paymentsSumRep: summary({
    title: 'Payments Summary Report',
    grouping: by.byPaymentType,
    profit: 'margin',
    headers: ['Payment Type', 'Count', 'Total'],
    row: ({ label, count, total }, { round }) => ({ payment: label, quantity: count, amount: round(total) })
  }),
  taxesSumRep: summary({
    ...ofTaxes,
    grouping: by.byTaxRate,
    // The charge is inside the rounded total already; here it also stands by itself, as tallied.
    row: (rate, run) => ({ ...taxRow(rate, run), deliveryCharge: rate.deliveryCharge }),
    moreTotals: ({ deliveryCharge }) => ({ deliveryCharge })
  }),
  purTaxesSumRep: summary({
    ...ofTaxes,
    grouping: { ...by.byTaxRate, kind: 'purchase' },
    // Must follow the spread: the quantity as tallied replaces the rounded one of `taxRow`.
    row: (rate, run) => ({ ...taxRow(rate, run), quantity: rate.quantity })
  }),
  /** Only the store server runs this one. */
  supSumRep: summary(ofMoney('Suppliers Summary Report', by.bySupplier, 'Supplier', 'supplier'))
}

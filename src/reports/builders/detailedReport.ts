/** What all reports with a row for each transaction share: the figures of a row, and their totals. */
import { withDecimals } from '../../common/numbers/decimals'
import type { Bill } from '../../transactions/documents/bill'
import type { TaxAmounts } from '../../transactions/documents/fieldOrders'
import type { DetailedReportResult, ReportRow, ReportTotals, RepoStruct } from './reportRecords'
import { amount, GST_NAMES, startRun, type Needs, type ReportSource, type Run } from './reportRun'

/** A bill's header as a row shows it: rounded, and with its own sign. */
export interface Figures {
  date: string
  quantity: string
  subtotal: number
  tax: number
  total: number
  cost: number
  profit: number
  discount: number
  taxes: TaxAmounts
}

const SUMMED = ['subtotal', 'tax', 'total', 'cost', 'profit', 'discount'] as const

/** `exactProfit` is the sum of the unrounded profits. */
export type Overall = Record<(typeof SUMMED)[number] | 'exactProfit', number>

export interface Detailed {
  needs: Needs
  fixed: Pick<DetailedReportResult, 'title' | 'headers' | 'header_width' | 'editable' | 'details_data'>
  rowsName: 'summ_data' | 'summary_data'
  /** Rejected bills are listed, but their amounts are not added up. */
  listsRejected?: true
  isListed?(bill: Bill, run: Run): boolean
  row(bill: Bill, figures: Figures, run: Run): ReportRow
  /** Besides subtotal, tax and total. */
  moreTotals?(overall: Overall): { cost: number; profit: number; totalDiscount?: number }
  /** For reports that go into GST returns: a column for each tax, and the bills by rate, named by this field of the row. */
  gst?: {
    title: string
    idField: string
    /** A rate without a taxable amount stays without one. Other reports give it the subtotal of the bill. */
    keepsTaxable?: true
  }
}

export async function detailedReport(
  report: Detailed,
  parameters: RepoStruct,
  source: ReportSource
): Promise<DetailedReportResult> {
  const run = startRun({ ...parameters, isDetailRep: report.listsRejected }, source)
  const rows: ReportRow[] = []
  const totals = runningTotals()
  const taxColumns = [...new Set([...GST_NAMES, ...run.taxNames.filter(name => name !== 'GST')])]
  const byRate = new Map<string, ReportRow[]>()
  const { gst } = report

  await run.forEachBill(report.needs, bill => {
    if (report.isListed && !report.isListed(bill, run)) return
    const figures = figuresOf(bill, run)
    const row = report.row(bill, figures, run)
    rows.push(row)
    totals.add(figures, amount(bill.header.profit), run.weightOf(bill))
    if (!gst) return
    // A tax that is named like a field of the row gets no column.
    for (const name of taxColumns) if (!(name in row)) row[name] = amount(figures.taxes[name])
    addByRate(byRate, bill, figures, gst, row[gst.idField])
  })

  return {
    ...run.head,
    ...report.fixed,
    subtitle: run.subtitle,
    [report.rowsName]: rows,
    overall_summary_data: totals.texts(report, run),
    ...(gst && { taxPercentFilter: Object.fromEntries(byRate) })
  }
}

function figuresOf({ header, time }: Bill, { round, day, settings }: Run): Figures {
  const quantity = amount(header.quantity)
  const taxes = header.taxes ?? {}
  for (const name in taxes) taxes[name] = round(amount(taxes[name]))
  return {
    date: day(time),
    quantity: Number.isInteger(quantity)
      ? String(quantity)
      : withDecimals(quantity, settings.numberFormat?.decimalDigits),
    subtotal: round(header.subtotal),
    tax: (taxes.Total ??= 0),
    total: round(header.total, header.round_off_method),
    cost: round(header.cost),
    profit: round(header.profit),
    discount: round(amount(header.discount)),
    taxes
  }
}

function runningTotals() {
  const overall: Overall = { subtotal: 0, tax: 0, total: 0, cost: 0, profit: 0, discount: 0, exactProfit: 0 }
  const taxes = new Map([...GST_NAMES, 'Total'].map(name => [name, 0]))
  return {
    add(figures: Figures, exactProfit: number, weight: number): void {
      for (const name of SUMMED) overall[name] += figures[name] * weight
      overall.exactProfit += exactProfit * weight
      for (const name in figures.taxes) taxes.set(name, (taxes.get(name) ?? 0) + figures.taxes[name] * weight)
    },
    texts(report: Detailed, { money, round }: Run): ReportTotals {
      const more = Object.entries(report.moreTotals?.(overall) ?? {})
      return {
        subtotal: money(overall.subtotal),
        tax: money(overall.tax),
        total: money(overall.total),
        ...Object.fromEntries(more.map(([name, sum]) => [name, money(sum)])),
        taxes: Object.fromEntries([...taxes].map(([name, sum]) => [name, round(sum)]))
      }
    }
  }
}

function addByRate(
  byRate: Map<string, ReportRow[]>,
  { header }: Bill,
  figures: Figures,
  { title, keepsTaxable }: NonNullable<Detailed['gst']>,
  id: unknown
) {
  for (const [rate, { taxable, ...amounts }] of Object.entries(header.taxDetailed ?? {})) {
    const entry: ReportRow = amounts
    entry[title] = id
    entry.Date = figures.date
    entry.GSTIN = header.GSTIN ?? ''
    entry['Sub Total'] = keepsTaxable ? taxable : taxable || figures.subtotal
    if (!byRate.has(rate)) byRate.set(rate, [])
    byRate.get(rate)!.push(entry)
  }
}

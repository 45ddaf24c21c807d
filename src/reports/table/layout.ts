/** How a result screen shows a report. */
import dayjs from 'dayjs'
import { figureText, shortText } from '../../common/numbers/money'
import { roundTo } from '../../common/numbers/rounding'
import type { ShopSettings } from '../../core/appState'
import type { ReportRow } from '../builders/reportRecords'

export interface Column {
  title: string
  /** Figures and amounts stand at the right; only names and notes may wrap. */
  kind: 'figure' | 'amount' | 'code' | 'words'
  text(row: ReportRow, settings?: ShopSettings): string
  /** A second line in the cell. */
  caption?(row: ReportRow): string
  /** The cell is a button that opens the row's sale or purchase. */
  opens?: 'sale' | 'purchase'
}

export type ChartKind = 'pie' | 'bar' | 'line'

export interface Layout {
  /** Replaces the title of the result. */
  title?: string
  chart?: ChartKind
  /** The table's columns; of two parts one is on show at a time. */
  parts?: Column[][]
  /** Labels of `TOTALS`, in their order. */
  totals: TotalLabel[]
  /** The dates as the result has them, with slashes, or the result's subtitle. */
  band: 'plain' | 'slashed' | 'subtitle'
  footer?: 'maker' | 'makerAndVersion'
  /** What stands in place of no rows. */
  empty?: string
}

export const TOTALS = {
  'Subtotal:': 'subtotal',
  'CGST:': 'CGST',
  'SGST:': 'SGST',
  'IGST:': 'IGST',
  'CESS:': 'CESS',
  'Tax:': 'tax',
  'Total Tax:': 'tax',
  'Total:': 'total',
  'Cost:': 'cost',
  'Profit:': 'profit'
}

export type TotalLabel = keyof typeof TOTALS

export const TAX_FIRST: TotalLabel[] = ['Subtotal:', 'Tax:', 'Total:', 'Cost:', 'Profit:']
export const TOTAL_FIRST: TotalLabel[] = ['Subtotal:', 'Total:', 'Tax:', 'Cost:', 'Profit:']

/** A field that is not named here is drawn as words, at the left. So a new figure has to be named. */
const FIELDS_OF_KIND: [Column['kind'], RegExp][] = [
  ['figure', /^(quantity|qty|count|visitors|reorder|reorderLevel)$/],
  ['amount', /^(sub|subtotal|tax|tot|total|cost|unit|profit|amount)$/],
  ['code', /^(date|sale_date|rec_date|sale_id|saleId|recId|invNo|item_number|itemNum|phone_number|percent)$/]
]

const valueOf = (value: unknown) => (typeof value === 'number' || typeof value === 'string' ? value : '')

type Cell = Omit<Column, 'title'>

/** Shows a field of the row as it is; figures get the shop's sign. */
export function cell(field: string): Cell {
  const kind = FIELDS_OF_KIND.find(([, fields]) => fields.test(field))?.[0] ?? 'words'
  const isFigure = kind === 'figure' || kind === 'amount'
  return {
    kind,
    text: (row, settings) => (isFigure ? figureText(valueOf(row[field]), settings) : String(valueOf(row[field])))
  }
}

export const wholeNumber = (field: string): Cell => ({
  kind: 'figure',
  text: (row, settings) => shortText(roundTo(0)(Number(row[field])), settings)
})

export const longDate = (field: string): Cell => ({
  kind: 'code',
  text: row => dayjs(row[field] as number).format('MMM D, YYYY')
})

export const captioned = (field: string, label: string, captionField: string): Cell => ({
  ...cell(field),
  caption: row => (row[captionField] ? `${label} ${valueOf(row[captionField])}` : '')
})

/** Title to field, or to a cell of its own. */
export type Titled = Record<string, string | Cell>

/** The second part begins with the first column again: without it nobody knows whose figures these are. */
export function parts(first: Titled, second?: Titled): Column[][] {
  const columns = (titled: Titled) =>
    Object.entries(titled).map(([title, shown]) => ({ title, ...(typeof shown === 'string' ? cell(shown) : shown) }))
  const front = columns(first)
  return second ? [front, [front[0], ...columns(second)]] : [front]
}

/** Lists and reports as CSV text. Every value stands in quotes: spreadsheets would turn long numbers into others. */
import Papa from 'papaparse'

/** Records, or their JSON text. */
export type Rows = readonly object[] | string

export interface Layout {
  withHeader: boolean
  leftOut?: readonly string[]
  /** Absent: the members of the records. */
  columns?: readonly string[]
}

export interface Report {
  title: string
  rows: Rows
  /** Stands between title and rows; it has a header only when it says so. */
  extra?: Rows & { ShowLabel?: boolean }
}

/** What a spreadsheet would run as a formula. "-5" is not one: it is a number with its sign. */
export const FORMULA = /^(?![+-]\d+(\.\d+)?$)[=+\-@\t\r]/

const LINE_END = '\r\n'
const GAP = '\r\n\n'

export const listCsv = (rows: Rows, layout: Layout): string => block(rows, layout, cellText)

export function reportCsv(reports: readonly Report[], layout: Layout): string {
  const filled = (value: unknown) => (value ? cellText(value) : '')
  const extraBlock = (extra: Report['extra']) =>
    extra ? block(extra, { leftOut: layout.leftOut, withHeader: Boolean(extra.ShowLabel) }, filled) + GAP : ''
  return reports
    .map(({ title, rows, extra }) => headerLine([title]) + GAP + extraBlock(extra) + block(rows, layout, filled))
    .join(LINE_END + GAP)
}

function block(rows: Rows, layout: Layout, textOf: (value: unknown) => string): string {
  const records = (typeof rows === 'string' ? JSON.parse(rows) : rows) as Record<string, unknown>[]
  const columns = (layout.columns ?? membersOf(records)).filter(name => !layout.leftOut?.includes(name))
  const header = layout.withHeader ? headerLine(columns) + LINE_END : ''
  if (!records.length) return header
  const cells = records.map(record => columns.map(name => textOf(record[name])))
  return header + Papa.unparse(cells, { quotes: true, escapeFormulae: FORMULA }) + LINE_END
}

/** The first record may lack what others have, as JSON leaves out what has no value. */
function membersOf(records: readonly object[]): string[] {
  const names = new Set<string>()
  for (const record of records) for (const name in record) names.add(name)
  return [...names]
}

const headerLine = (names: string[]) => Papa.unparse([names], { escapeFormulae: FORMULA })

function cellText(value: unknown): string {
  if (typeof value === 'string') return value
  if (value instanceof Date) return value.toJSON() ?? ''
  if (Array.isArray(value)) return value.map(cellText).join(',')
  return typeof value === 'number' ? String(value) : (JSON.stringify(value) ?? '')
}

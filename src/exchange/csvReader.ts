/**
 * CSV text as records of texts. It is scanned here, since a parser that hides the quotes can't tell
 * the code "1E5" from the number 1E5, and one unclosed quote must cost one row, not the rest of the file.
 */
import { FORMULA } from './csvWriter'

export interface ReadCsv {
  rows: Record<string, string>[]
  /** Numbers of the lines that don't have one cell for each column. The header is line 1. */
  unfitLines: number[]
}

/** In quotes; or an unclosed quote, which runs to the end of its line; or plain. Then what ends the cell. */
const CELL = /(?:[^\S\n]*"([^"]*(?:""[^"]*)*)"[^\S\n]*|([^\S\n]*"[^\n]*|[^,\n]*))(,|\n|$)/y
const WITH_EXPONENT = /^[+-]?(\d+\.?\d*|\.\d+)e[+-]?\d+$/i

export function readCsv(text: string): ReadCsv {
  const read: ReadCsv = { rows: [], unfitLines: [] }
  let header: string[] | undefined
  let hasTwins = false
  for (const { line, cells } of linesOf(text)) {
    if (!header) {
      header = cells
      hasTwins = new Set(header).size < header.length
    } else if (hasTwins || cells.length !== header.length) read.unfitLines.push(line)
    else read.rows.push(recordOf(header, cells))
  }
  return read
}

function recordOf(header: string[], cells: string[]): Record<string, string> {
  const record: Record<string, string> = {}
  header.forEach((name, position) => (record[name] = cells[position]))
  return record
}

/** The lines of the text, without the blank ones. */
function* linesOf(text: string): Generator<{ line: number; cells: string[] }> {
  const scanner = new RegExp(CELL)
  let next = 1
  while (scanner.lastIndex < text.length) {
    const line = next++
    const cells: string[] = []
    let cell: RegExpExecArray
    do {
      cell = scanner.exec(text)!
      const quoted = cell[1]
      if (quoted?.includes('\n')) next += quoted.split('\n').length - 1
      cells.push(quoted === undefined ? plain(cell[2].trim()) : unquoted(quoted))
    } while (cell[3] === ',')
    if (cells.length > 1 || cell[0].trim()) yield { line, cells }
  }
}

/** A quote that was never closed is no part of the value. */
const plain = (cell: string): string =>
  cell.startsWith('"') && !cell.includes('"', 1) ? cell.slice(1) : noExponents(cell)

/** The writer has put an apostrophe before what a spreadsheet would run. */
function unquoted(cell: string): string {
  const text = cell.includes('"') ? cell.replaceAll('""', '"') : cell
  return text.startsWith("'") && FORMULA.test(text.slice(1)) ? text.slice(1) : text
}

/**
 * "1.5E+12" → "1500000000000": spreadsheets write large numbers in the short form.
 * Other cells stay as they are: 007 may be a code.
 */
function noExponents(cell: string): string {
  if (!WITH_EXPONENT.test(cell) || !Number.isFinite(Number(cell))) return cell
  return Number(cell).toLocaleString('en-US', { useGrouping: false, maximumSignificantDigits: 21 })
}

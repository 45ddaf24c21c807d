/** 50,000 rows written and read again, beside the bare library. */
import Papa from 'papaparse'
import { readCsv } from '../../src/exchange/csvReader'
import { listCsv } from '../../src/exchange/csvWriter'
import { customerDocument } from '../../store-server/demoData/customers'
import type { Measurement } from './setup/bench'
import { median } from './setup/statistics'

/**
 * Held low enough for three rounds in one run, yet the figure's text names the number as well, so
 * both change together.
 */
const ROWS = 50_000

/**
 * For synchronous work only: a promise that the work returned would not be awaited, and the clock
 * would stop early.
 */
function timeOf(work: () => unknown): number {
  const start = performance.now()
  work()
  return performance.now() - start
}

const measure: Measurement = async () => {
  const rows = Array.from({ length: ROWS }, (_, number) => customerDocument(number, number))
  // Both sides get the same rows, which were made before any clock started.
  const rounds = [1, 2, 3].map(() => ({
    own: timeOf(() => readCsv(listCsv(rows, { withHeader: true }))),
    bare: timeOf(() => Papa.parse(Papa.unparse(rows, { quotes: true }), { header: true }))
  }))
  // Each side has its own median, so one slow round out of three decides neither.
  const [value, baseline] = [median(rounds.map(({ own }) => own)), median(rounds.map(({ bare }) => bare))]
  return [{ figure: 'Writing, then reading 50,000 CSV rows (ms)', value, baseline, limit: 1.5 * baseline }]
}

export default measure

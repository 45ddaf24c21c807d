/** Runs every measurement beside this file, or those named ("collections replication"), and prints their figures in one table. */
import { readdirSync } from 'node:fs'
import { basename } from 'node:path'
import { fileURLToPath } from 'node:url'
import { withBench, type BenchRow, type Measurement } from './setup/bench'

const ownName = basename(fileURLToPath(import.meta.url), '.ts')
const named = process.argv.slice(2)
const measurements = readdirSync(new URL('.', import.meta.url))
  .filter(name => name.endsWith('.ts'))
  .map(name => basename(name, '.ts'))
  .filter(name => name !== ownName && (named.length === 0 || named.includes(name)))

/** Short times with their decimals. */
const shown = (value?: number) => (value === undefined ? '' : Number(value.toFixed(value < 100 ? 1 : 0)))

const rows = await withBench(async bench => {
  const all: BenchRow[] = []
  for (const name of measurements) {
    const { default: measure } = (await import(`./${name}.ts`)) as { default: Measurement }
    console.log(`${name} …`)
    for (const row of await measure(bench)) {
      all.push(row)
      const beside = row.baseline === undefined ? '' : ` (baseline ${shown(row.baseline)})`
      console.log(`  ${row.figure}: ${shown(row.value)}${beside}`)
    }
  }
  return all
})

const isReached = ({ value, limit = Infinity }: BenchRow) => value <= limit
console.table(
  rows.map(row => ({
    figure: row.figure,
    value: shown(row.value),
    baseline: shown(row.baseline),
    limit: shown(row.limit),
    reached: isReached(row) ? 'yes' : 'NO'
  }))
)
process.exitCode = rows.every(isReached) ? 0 : 1

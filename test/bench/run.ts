/**
 * Runs every measurement beside this file, or those named, in that order ("signIn reports"),
 * and prints their figures: each as it comes, and all in one table at the end.
 */
import { readdirSync } from 'node:fs'
import { basename } from 'node:path'
import { fileURLToPath } from 'node:url'
import { withBench, type Bench, type BenchRow, type Measurement } from './setup/bench'

const ownName = basename(fileURLToPath(import.meta.url), '.ts')
const known = readdirSync(new URL('.', import.meta.url))
  .filter(name => name.endsWith('.ts'))
  .map(name => basename(name, '.ts'))
  .filter(name => name !== ownName)
const named = process.argv.slice(2)
const unknown = named.filter(name => !known.includes(name))
if (unknown.length) throw new Error(`No measurement "${unknown.join('", "')}". There are: ${known.join(', ')}.`)

/** Short times with their decimals. */
const shown = (value?: number) => (value === undefined ? '' : Number(value.toFixed(value < 100 ? 1 : 0)))
const isReached = ({ value, limit = Infinity }: BenchRow) => value <= limit
const secondsSince = (start: number) => `${Math.round((performance.now() - start) / 1000)} s`

function lineOf(row: BenchRow): string {
  const beside = (['baseline', 'limit'] as const).flatMap(key =>
    row[key] === undefined ? [] : `${key} ${shown(row[key])}`
  )
  const remarks = [...beside, ...(isReached(row) ? [] : ['MISSED'])].join(', ')
  return `  ${row.figure}: ${shown(row.value)}${remarks && ` (${remarks})`}`
}

const rows: BenchRow[] = []
const failed: string[] = []

async function take(name: string, bench: Bench): Promise<void> {
  const start = performance.now()
  console.log(`${name} …`)
  try {
    const { default: measure } = (await import(`./${name}.ts`)) as { default: Measurement }
    for (const row of await measure(bench)) {
      rows.push(row)
      console.log(lineOf(row))
    }
  } catch (error) {
    failed.push(name)
    console.error('  FAILED:', error)
  }
  await bench.rest()
  console.log(`  ${name} took ${secondsSince(start)}`)
}

await withBench(async bench => {
  for (const name of named.length ? named : known) await take(name, bench)
})

console.table(
  rows.map(row => ({
    figure: row.figure,
    value: shown(row.value),
    baseline: shown(row.baseline),
    limit: shown(row.limit),
    reached: isReached(row) ? 'yes' : 'NO'
  }))
)
console.log(`All took ${secondsSince(0)}.${failed.length ? ` FAILED: ${failed.join(', ')}.` : ''}`)
process.exitCode = failed.length === 0 && rows.every(isReached) ? 0 : 1

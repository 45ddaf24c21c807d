/**
 * Runs every measurement beside this file, or those named, in that order ("signIn reports"),
 * and prints their figures: each as it comes, and all in one table at the end.
 * One slow moment of the machine must not count: a figure that misses its limit is taken twice more,
 * and counts as missed when it misses each time.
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
/** All that was taken of one figure. */
type Takes = [first: BenchRow, ...again: BenchRow[]]
const TAKES_AFTER_A_MISS = 2
const secondsSince = (start: number) => `${Math.round((performance.now() - start) / 1000)} s`

function lineOf(row: BenchRow): string {
  const beside = (['baseline', 'limit'] as const).flatMap(key =>
    row[key] === undefined ? [] : `${key} ${shown(row[key])}`
  )
  const remarks = [...beside, ...(isReached(row) ? [] : ['MISSED'])].join(', ')
  return `  ${row.figure}: ${shown(row.value)}${remarks && ` (${remarks})`}`
}

const figures: Takes[] = []
const failed: string[] = []

async function takeFigures(measure: Measurement, bench: Bench): Promise<void> {
  const taken = (await measure(bench)).map((row): Takes => [row])
  figures.push(...taken)
  for (const [row] of taken) console.log(lineOf(row))

  const missed = taken.filter(([row]) => !isReached(row))
  for (let count = 0; missed.length && count < TAKES_AFTER_A_MISS; count++) {
    await bench.rest()
    console.log('  once more:')
    const again = await measure(bench)
    // By their place: "longest task" names the report that it was in, which may be another one this time.
    for (const takes of missed) {
      const row = again[taken.indexOf(takes)]
      takes.push(row)
      console.log(lineOf(row))
    }
  }
}

async function take(name: string, bench: Bench): Promise<void> {
  const start = performance.now()
  console.log(`${name} …`)
  try {
    const { default: measure } = (await import(`./${name}.ts`)) as { default: Measurement }
    await takeFigures(measure, bench)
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

const all = (takes: Takes, key: 'value' | 'baseline' | 'limit') =>
  [...new Set(takes.map(row => shown(row[key])))].join('; ')
console.table(
  figures.map(takes => ({
    figure: takes[0].figure,
    value: takes.map(({ value }) => shown(value)).join('; '),
    baseline: all(takes, 'baseline'),
    limit: all(takes, 'limit'),
    reached: takes.some(isReached) ? 'yes' : 'NO'
  }))
)
console.log(`All took ${secondsSince(0)}.${failed.length ? ` FAILED: ${failed.join(', ')}.` : ''}`)
process.exitCode = failed.length === 0 && figures.every(takes => takes.some(isReached)) ? 0 : 1

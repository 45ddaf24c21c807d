/**
 * Random trade in random shops, compared with a model in exact fractions after every step. Each broken rule is told
 * once, with the fewest steps that break it.
 *
 *   npm run trade -- [steps = 3000] [seed = 1] [known]
 *
 * "known" tries what `knownFaults.ts` leaves out. SHRINK=0 tells no steps and is
 * done sooner.
 */
import { diceOf } from './dice'
import { KNOWN_FAULTS } from './knownFaults'
import { runShop, type RunOptions } from './runShop'
import { shrink } from './shrink'

const [steps = '3000', seed = '1', ...words] = process.argv.slice(2)
const OPTIONS: RunOptions = {
  leftOut: new Set(words.includes('known') ? [] : Object.keys(KNOWN_FAULTS))
}
const STEPS_OF_A_SHOP = 400

interface Failure {
  /** How many shops broke the rule, and the first of them. */
  shops: number
  shopSeed: number
  seeds: number[]
  figures: string
}

async function trade() {
  const dice = diceOf(Number(seed))
  const failures = new Map<string, Failure>()
  const counts: Record<string, number> = {}
  let [done, calls, shops] = [0, 0, 0]
  for (; done < Number(steps); shops++) {
    const shopSeed = dice.upTo(2 ** 31)
    const stepSeeds = Array.from({ length: STEPS_OF_A_SHOP }, () => dice.upTo(2 ** 31))
    const run = await runShop(shopSeed, stepSeeds, OPTIONS)
    // A shop in which nothing could be done counts too, or the run might never end.
    done += run.done.length || 1
    calls += run.shop.calls
    for (const name of run.done) counts[name] = (counts[name] ?? 0) + 1
    for (const [rule, figures] of run.shop.failures) {
      const failure = failures.get(rule) ?? { shops: 0, shopSeed, seeds: run.seeds, figures }
      failures.set(rule, { ...failure, shops: failure.shops + 1 })
    }
  }
  return { failures, counts, summary: `${done} steps, ${calls} calls, ${shops} shops, seed ${seed}` }
}

async function tellFailure(rule: string, { shops, shopSeed, seeds, figures }: Failure): Promise<void> {
  console.log(`BROKEN in ${shops} shops: ${rule}`)
  if (process.env.SHRINK === '0') return console.log(`    ${figures}`)
  const { shop } = await shrink(shopSeed, seeds, rule, OPTIONS)
  for (const line of [shop.failures.get(rule) ?? figures, ...shop.story]) console.log(`    ${line}`)
}

async function main(): Promise<number> {
  const { failures, counts, summary } = await trade()
  // What fails in any shop is not told again for the special ones.
  const told = [...failures].filter(([rule]) => !rule.includes(' (after') || !failures.has(rule.split(' (after')[0]))
  for (const [rule, failure] of told) await tellFailure(rule, failure)
  console.log(
    Object.entries(counts)
      .map(([name, count]) => `${name} ${count}`)
      .join(', ')
  )
  for (const name of OPTIONS.leftOut) console.log(`LEFT OUT, known to be wrong today: ${name} (${KNOWN_FAULTS[name]})`)
  console.log(
    `${told.length ? `WRONG, ${told.length} rules broken` : 'RIGHT'} (${Math.round(process.uptime())} s): ${summary}`
  )
  return told.length ? 1 : 0
}

main().then(process.exit, (error: Error) => {
  console.log(`FAILED to run: ${error.stack}`)
  process.exit(2)
})

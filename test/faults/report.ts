import type { Books, Visit } from './kindOfWrite'
import { KNOWS_CALL_KEYS } from './storeProcess'

/** Prints the harm by fault, and what people were told. Gives the sum of each kind of harm. */
export function report(visits: Visit[], books: Books): Record<string, number> {
  const table: Record<string, Record<string, number>> = {}
  const total: Record<string, number> = {}
  const stories = new Map<string, number>()
  for (const visit of visits.toSorted((one, other) => faultName(one).localeCompare(faultName(other)))) {
    const isGivenUp = Boolean(visit.isGivenUp)
    const outcome = { lost: !isGivenUp && !visit.job.isStored(books), ...harmOf(visit, books), givenUp: isGivenUp }
    count((table[faultName(visit)] ??= {}), { jobs: true, ...outcome })
    count(total, outcome)
    const harm = Object.entries(outcome).flatMap(([name, isSo]) => (isSo ? [name] : []))
    if (!harm.length && !visit.told.length) continue
    const told = visit.told.map(text => `"${text.replace(/\d[\d.,:/]*/g, '#')}"`).join(' → ') || 'nothing'
    const story = `${faultName(visit)}: told ${told}${harm.length ? ` ⇒ ${harm.join(', ')} (job ${visit.number})` : ''}`
    stories.set(story, (stories.get(story) ?? 0) + 1)
  }
  console.table(table)
  for (const [story, times] of stories) console.log(`${String(times).padStart(4)} × ${story}`)
  return total
}

/**
 * A browser sends a call again by itself when its connection is reset. A store server without call keys books
 * that too. Where no call takes the second booking back, all that a client can do is to say so: that is counted apart.
 */
function harmOf({ fault, job, told }: Visit, books: Books): Record<string, boolean> {
  const harm = job.harm(books)
  const mayBeRepeated = fault?.kind === 'connectionReset' && !KNOWS_CALL_KEYS
  const isTold = mayBeRepeated && told.some(text => /is in the books (twice|\d+ times)/.test(text))
  return harm.doubled && isTold ? { ...harm, doubled: false, repeatedAndTold: true } : harm
}

/** Kinds of writes may name the same breach. */
export function addedUp(rows: Record<string, number>[]): Record<string, number> {
  const sums: Record<string, number> = {}
  for (const row of rows) count(sums, row)
  return sums
}

function count(row: Record<string, number>, facts: Record<string, boolean | number>): void {
  for (const [name, fact] of Object.entries(facts)) row[name] = (row[name] ?? 0) + Number(fact)
}

function faultName({ fault, kind, sawKill }: Visit): string {
  const own = fault?.hasStruck ? `${fault.kind}@${fault.step}` : 'none'
  return `${kind.name}:${sawKill && !own.startsWith('kill') ? 'hit by a kill at another device' : own}`
}

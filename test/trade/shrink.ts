/** The fewest steps that still break a rule. */
import { runShop, type RunOptions, type ShopRun } from './runShop'

const LONGEST_MS = 60_000

/** Leaves out ever smaller runs of steps for as long as the rule still fails. */
export async function shrink(
  shopSeed: number,
  stepSeeds: number[],
  rule: string,
  options: RunOptions
): Promise<ShopRun> {
  let best = await runShop(shopSeed, stepSeeds, options, rule)
  const end = Date.now() + LONGEST_MS
  for (let size = best.seeds.length >> 1; size > 0; size = size > 1 ? Math.ceil(size / 2) : 0)
    for (let from = best.seeds.length - 1 - size; from > -size && Date.now() < end; from -= size) {
      const kept = best.seeds.filter((_seed, index) => index < from || index >= from + size)
      const tried = await runShop(shopSeed, kept, options, rule)
      if (tried.shop.failures.has(rule)) best = tried
    }
  return best
}

/** A shop from its seed, and the steps from theirs; after each step the rules are asked. */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fieldOf } from './changedPaths'
import { diceOf } from './dice'
import { fillShop } from './firstData'
import { checkBooks } from './rules/books'
import { Parted, Shop, type ShopOptions } from './shop'
import { STEPS } from './steps'

export type RunOptions = Pick<ShopOptions, 'leftOut'>

export interface ShopRun {
  shop: Shop
  /** The names of the steps that could be taken, and their seeds. */
  done: string[]
  seeds: number[]
}

/** Each step as often as it weighs. */
const URN = Object.entries(STEPS).flatMap(([name, { weight }]) => Array<string>(weight).fill(name))

/** Ends early where the rule `until` is broken, or where model and store server part. */
export async function runShop(
  shopSeed: number,
  stepSeeds: number[],
  options: RunOptions,
  until?: string
): Promise<ShopRun> {
  const dice = diceOf(shopSeed)
  const appType = dice.odds(0.5) ? 'restaurant' : 'retail'
  const folder = dice.odds(0.3) ? mkdtempSync(join(tmpdir(), 'trade-')) : undefined
  const shop = await Shop.open({ ...options, appType, folder })
  const run: ShopRun = { shop, done: [], seeds: [] }
  try {
    await fillShop(shop, dice)
    for (const seed of stepSeeds) {
      await takeStep(run, seed)
      if (until && shop.failures.has(until)) break
    }
  } catch (error) {
    if (!(error instanceof Parted)) shop.check(false, `the run goes on: ${String(error)}`, (error as Error).stack ?? '')
  } finally {
    await shop.server.close()
    if (folder) rmSync(folder, { recursive: true })
  }
  return run
}

async function takeStep({ shop, done, seeds }: ShopRun, seed: number): Promise<void> {
  const dice = diceOf(seed)
  const name = dice.pick(URN)
  if (shop.options.leftOut.has(name)) return
  shop.beginStep()
  seeds.push(seed)
  if ((await STEPS[name].take(shop, dice, dice.pick(shop.sessions))) === false) {
    seeds.pop()
    return
  }
  done.push(name)
  for (const change of await shop.readChanges()) {
    const ofVariant = isOfVariants(shop, change.split('.')[0]) ? ' of a variant' : ''
    shop.check(false, `${name} leaves ${fieldOf(change)}${ofVariant} alone`, change)
  }
  checkBooks(shop)
}

const isOfVariants = ({ docs }: Shop, id: string): boolean => {
  const { info } = docs[id] as { info?: { hasVariants?: boolean } }
  return Boolean(info?.hasVariants)
}

/** What the steps share: their type, and how they choose goods, quantities and amounts. */
import type { ItemDocument, ItemInfo } from '../../../store-server/documents'
import { diceOf, type Dice } from '../dice'
import { GRAM, KG } from '../firstData'
import { sum, type Fraction } from '../fractions'
import type { Bill, Kind } from '../model'
import type { Session, Shop } from '../shop'

/** Does one thing as people do it, in the store server and in the model. Gives `false` when it can't be done now. */
export type Step = (shop: Shop, dice: Dice, who: Session) => Promise<unknown>

/** An amount of money that somebody types. */
export function someMoney(shop: Shop, dice: Dice): number {
  // Around the edges of the tax slab.
  if (dice.odds(0.15)) return dice.pick([1000, 1100, 1250])
  return dice.upTo(300 * 10 ** shop.digits()) / 10 ** shop.digits()
}

export function someQuantity(dice: Dice, unit: number): number {
  if (unit === KG) return dice.upTo(5000) / 1000
  return unit === GRAM ? dice.upTo(40) * 125 : dice.upTo(6)
}

/** Chosen by name, so that a step keeps its item when others are left out. */
export function someItem(shop: Shop, dice: Dice, suits = (_info: ItemInfo): boolean => true): ItemDocument | undefined {
  const roll = dice.upTo(1e9)
  const rankOf = ({ info }: ItemDocument) => diceOf(roll + Number(info.name.slice('Item'.length))).upTo(1e9)
  return shop
    .ofType<ItemDocument>('item')
    .filter(({ info }) => suits(info))
    .sort((one, other) => rankOf(one) - rankOf(other))[0]
}

export const someBatch = (dice: Dice, { batches }: ItemDocument) => dice.pick(Object.values(batches))

export const someUnit = (dice: Dice, { unitsInfo }: ItemInfo): number => Number(dice.pick(Object.keys(unitsInfo)))

export const someBill = (shop: Shop, dice: Dice, kind: Kind): Bill | undefined =>
  dice.pick(shop.bills.filter(bill => bill.kind === kind && !bill.isGone))

export const newSerials = (dice: Dice): string[] => Array.from({ length: dice.upTo(3) }, () => `S${dice.upTo(1e9)}`)

/** Serial numbers as the store server takes them. */
export const asUnits = (numbers: string[]) => numbers.map(serialnumber => ({ serialnumber, imeiNumbers: [] }))

export const serialsIn = (shop: Shop, lot: string): string[] =>
  [...shop.serials].filter(([, place]) => place === lot).map(([number]) => number)

export const percentOf = (shop: Shop, taxIds: number[] = []): Fraction =>
  sum(taxIds.map(id => (shop.docs[`tax_${id}`] as unknown as { percent: number }).percent))

/** A restaurant cooks its dishes when they are ordered. */
export const hasStock = ({ options }: Shop, { ItemType }: ItemInfo): boolean =>
  options.appType === 'retail' || ItemType !== 'Prepared'

/** Goods that are to be scanned into a cart, for a sale or a purchase. */
import type { Goods } from '../../harness/scannedGoods'
import type { Sight } from '../inPage'
import type { Hands } from '../kindOfWrite'
import { oneOf, type Random } from '../plan'

export type Basket = (Goods & { quantity: number })[]

export function someOf(goods: Goods[], random: Random): Basket {
  const chosen = new Set(Array.from({ length: random() < 0.3 ? 3 : 2 }, () => oneOf(goods, random)))
  return [...chosen].map(item => ({ ...item, quantity: random() < 0.15 ? 2 : 1 }))
}

/** Compares the cart with the basket. True when there was nothing to mend. */
export async function fillCart(hands: Hands, basket: Basket, { cart }: Sight): Promise<boolean> {
  const surplus = Object.keys(cart).find(line => cart[line] > (basket.find(({ name }) => name === line)?.quantity ?? 0))
  if (surplus) {
    await hands.press(cart[surplus] > 1 ? `One ${surplus} less` : `Remove ${surplus}`)
    return false
  }
  const codes = basket.flatMap(({ code, name, quantity }) => Array<string>(quantity - (cart[name] ?? 0)).fill(code))
  if (codes.length) await hands.scan(codes)
  return !codes.length
}

export const figureAfter = (label: string, text: string) =>
  Number(
    text
      .split(label)[1]
      ?.match(/-?[\d,.]+/)?.[0]
      .replaceAll(',', '')
  )

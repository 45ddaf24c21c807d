import type { PurchaseLine } from '../serverPurchase'

/** A discount can move a line into another tax slab. Gives the function that tells each such move once. */
export function taxWatch(tell: (text: string) => void): (lines: readonly PurchaseLine[]) => void {
  // By line: two lines of one item may be taxed differently for good.
  const keyOf = ({ item_id, line }: PurchaseLine) => `${line} ${item_id}`
  let seen = new Map<string, number>()

  return lines => {
    for (const line of lines) {
      const before = seen.get(keyOf(line))
      if (before && before !== line.totalTaxPercent)
        tell(
          `Slab tax percentage changed for Item ${line.name} beacuse of discount. Total amount may be different than expected.`
        )
    }
    seen = new Map(lines.map(line => [keyOf(line), line.totalTaxPercent]))
  }
}

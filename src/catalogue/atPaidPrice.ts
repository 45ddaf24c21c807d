import { roundFinely } from '../common/numbers/rounding'
import { baseUnitsIn } from './baseUnitsIn'
import type { UnitsInfo } from './itemDocuments'

interface Bought {
  unitId?: number | string
  baseUnitId?: number | string
  unitsInfo: UnitsInfo
}

/** What was bought by the box may go back by the piece: each unit costs its share of what was paid for the line's. */
export function atPaidPrice({ baseUnitId = '', unitId = '', unitsInfo }: Bought, units = unitsInfo): UnitsInfo {
  const sizeIn = (known: UnitsInfo, id: number | string) =>
    baseUnitsIn(Number(id), { baseUnitId: Number(baseUnitId), unitsInfo: known })
  const { purchasePrice: paid } = unitsInfo[unitId]
  const bought = sizeIn(unitsInfo, unitId)
  function priceIn(id: string, known: number): number {
    const size = sizeIn(units, id)
    if (size === bought) return paid
    // A piece at 9.583333 is one of a box of 24 at 230, not at 229.999992.
    return roundFinely(known / size) === roundFinely(paid / bought) ? known : roundFinely((paid / bought) * size)
  }
  const entries = Object.entries(units).map(([id, unit]) => [
    id,
    { ...unit, purchasePrice: priceIn(id, unit.purchasePrice) }
  ])
  return Object.fromEntries(entries) as UnitsInfo
}

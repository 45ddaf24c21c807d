import { baseUnitsIn } from '../../catalogue/baseUnitsIn'
import type { UnitsInfo } from '../../catalogue/itemDocuments'
import { roundFinely } from '../../common/numbers/rounding'

interface Bought {
  unitId: number
  baseUnitId: number
  unitsInfo: UnitsInfo
}

export const costOfBaseUnit = (bought: Bought): number =>
  bought.unitsInfo[bought.unitId].purchasePrice / baseUnitsIn(bought.unitId, bought)

/**
 * The units of a line whose goods were bought by the box. The pieces of it may go back one by one, and are refunded at the
 * price that stands with their unit: unless the buyer has typed that, it is their share of the box. Of a free box they stay
 * as they were: the next one will cost something again.
 */
export function withCostOfParts(bought: Bought, known: UnitsInfo): UnitsInfo {
  const { unitId, unitsInfo } = bought
  const cost = costOfBaseUnit(bought)
  const sizeOf = (id: number | string) => baseUnitsIn(Number(id), bought)
  const units = Object.entries(unitsInfo).map(([id, unit]) => {
    const isTyped = unit.purchasePrice && unit.purchasePrice !== known[id]?.purchasePrice
    if (isTyped || !cost || sizeOf(id) >= sizeOf(unitId)) return [id, unit]
    return [id, { ...unit, purchasePrice: roundFinely(cost * sizeOf(id)) }]
  })
  return Object.fromEntries(units) as UnitsInfo
}

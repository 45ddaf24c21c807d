import type { UnitsInfo } from './itemDocuments'

/** Units refer to one another; by mistake also in a circle. */
const MOST_REFERENCES = 100

/** How many base units one of the unit holds. */
export function baseUnitsIn(
  unitId: number,
  { baseUnitId, unitsInfo }: { baseUnitId: number; unitsInfo: UnitsInfo }
): number {
  let factor = 1
  for (let id = unitId, steps = 0; id !== baseUnitId && unitsInfo[id] && steps < MOST_REFERENCES; steps++) {
    factor *= unitsInfo[id].factor
    id = unitsInfo[id].refUnitId
  }
  return factor
}

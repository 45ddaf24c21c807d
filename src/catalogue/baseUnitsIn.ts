import { unitFactors } from '../common/screenKit/unitFactors'
import type { UnitsInfo } from './itemDocuments'

const { getFactor } = unitFactors(() => {})

/** How many base units one of the unit holds. */
export const baseUnitsIn = (
  unitId: number,
  { baseUnitId, unitsInfo }: { baseUnitId: number; unitsInfo: UnitsInfo }
): number => getFactor(unitId, baseUnitId, unitsInfo)

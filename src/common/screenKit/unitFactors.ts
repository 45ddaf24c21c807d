/** How many of one unit make another, along the chain of reference units. */

/** By unit id. A base unit names itself as its reference. */
export type UnitFactors = Record<string, { factor: number; refUnitId: string | number }>

export type UnitId = string | number

const MAX_STEPS = 100

export interface UnitFactorFunctions {
  /** Count of base units in one source unit. */
  getFactor(source: UnitId, base: UnitId, unitsInfo: UnitFactors): number
  /** Count of units B in one unit A; both lead to the same base unit. */
  getFactorAB(unitA: UnitId, unitB: UnitId, base: UnitId, unitsInfo: UnitFactors): number
}

export function unitFactors(logError: (message: string) => void): UnitFactorFunctions {
  function getFactor(source: UnitId, base: UnitId, unitsInfo: UnitFactors): number {
    let factor = 1
    let current = String(source)
    for (let steps = 0; steps <= MAX_STEPS; steps++) {
      const unit = unitsInfo[current]
      if (!unit) {
        logError(`getFactor Exception : there is no unit ${current}`)
        return factor
      }
      factor *= unit.factor
      if (current === String(base)) return factor
      if (String(unit.refUnitId) === current) return 1
      current = String(unit.refUnitId)
    }
    logError(`Infinite Loop getFactor <${current}> baseUnitId<${base}>`)
    return 1
  }

  return {
    getFactor,
    getFactorAB: (unitA, unitB, base, unitsInfo) =>
      getFactor(unitA, base, unitsInfo) / getFactor(unitB, base, unitsInfo)
  }
}

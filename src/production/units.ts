import { roundFinely } from '../common/numbers/rounding'
import type { Services } from '../core/services'
import type { UnitsInfo } from '../catalogue/itemDocuments'

export interface UnitOption {
  id: number
  name: string
}

export const unitName = ({ itemDataSvc }: Services, unitId: number): string =>
  itemDataSvc.getUnitById(unitId)?.name ?? 'unknown unit'

export const unitOptions = (services: Services, unitsInfo: UnitsInfo = {}): UnitOption[] =>
  Object.keys(unitsInfo).map(id => ({ id: Number(id), name: unitName(services, Number(id)) }))

/** "0.125 Kg". */
export const withUnit = (services: Services, quantity: number | undefined, unitId: number): string =>
  `${services.displayFilters.quantityText(quantity ?? 0)} ${unitName(services, unitId)}`

/**
 * An empty quantity would book nothing, and a negative one the opposite. A tiny rounding error of the computer counts
 * as 0.
 */
export const quantityProblem = (quantity = 0): string | undefined =>
  roundFinely(quantity) > 0 ? undefined : 'Enter a quantity above 0.'

/** Why a list can't be saved: one of its quantities is missing, or not above 0. */
export const quantitiesProblem = (quantities: (number | undefined)[]): string | undefined =>
  quantities.some(quantity => quantityProblem(quantity)) ? 'Every quantity must be above 0.' : undefined

/** Quantities are compared and added in base units, where they are whole or nearly so: 11 and 13 pieces are 2 boxes. */
import { roundFinely } from '../common/numbers/rounding'
import type { Services } from '../core/services'
import type { SaleLine } from '../transactions/documents/fieldOrders'

type Counted = Pick<SaleLine, 'unitId' | 'baseUnitId' | 'unitsInfo' | 'quantity_purchased'>

export interface LineQuantities {
  /** Base units in one of the line's unit. */
  factorOf(line: Counted): number
  inBaseUnits(line: Counted): number
  setBaseUnits(line: Counted, quantity: number): void
}

export function lineQuantities({ commonControllerValidationSvc }: Services): LineQuantities {
  const factorOf = ({ unitId = '', baseUnitId = '', unitsInfo }: Counted) =>
    commonControllerValidationSvc.getFactor(unitId, baseUnitId, unitsInfo)
  return {
    factorOf,
    inBaseUnits: line => roundFinely(line.quantity_purchased * factorOf(line)),
    setBaseUnits: (line, quantity) => void (line.quantity_purchased = roundFinely(quantity) / factorOf(line))
  }
}

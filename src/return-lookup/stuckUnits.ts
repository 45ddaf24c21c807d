import type { InventoryDocument } from '../catalogue/itemDocuments'
import { availableUnits } from '../catalogue/stockedUnits'
import type { UniqueDetails } from '../common/screenKit/uniqueNumbers'
import type { Services } from '../core/services'
import type { Database } from '../platform/localDatabases'
import { entriesOf } from '../transactions/documents/fieldKinds'
import type { UnitNumbers } from '../transactions/documents/fieldOrders'
import type { TransKind } from '../transactions/documents/transDoc'
import type { AnyLine } from './foundRecords'

export const unitKey = ({ serialnumber = '', imeiNumbers = [] }: Partial<UniqueDetails>) =>
  [serialnumber, ...imeiNumbers].filter(Boolean).join()

/** A purchase line lists its units; a sale line is one. */
export const unitsOf = ({ serialnumber, imeiNumbers, uniqueDetails }: AnyLine): UnitNumbers[] =>
  [{ serialnumber, imeiNumbers: entriesOf(imeiNumbers) }, ...entriesOf(uniqueDetails)].filter(unitKey)

/**
 * Notes on each line the units that can't go back though the bill has them: a phone that was bought may have been sold
 * since, and one that was sold may have been bought in again. Of what goes back to a supplier, also how much there is.
 */
export async function noteStuckUnits(
  { pouchQuerySvc }: Services,
  lines: AnyLine[],
  kind: TransKind,
  maindb: Database
): Promise<void> {
  const left = lines.filter(line => line.quantity_purchased > 0 && (kind === 'purchase' || unitsOf(line).length))
  if (!left.length) return
  const itemIds = [...new Set(left.map(({ item_id }) => item_id))]
  const inventories = await pouchQuerySvc.getBulkData<InventoryDocument>('inventory_', itemIds, maindb)
  for (const line of left) {
    const inventory = inventories[line.item_id]
    if (!inventory) continue
    if (kind === 'purchase') line.inStock = inventory.stock[line.stockKey ?? '']?.quantity
    if (!unitsOf(line).length) continue
    const inStock = new Set(Object.values(inventory.stock).flatMap(availableUnits).map(unitKey))
    line.stuckUnits = unitsOf(line).filter(unit => inStock.has(unitKey(unit)) === (kind === 'sale'))
  }
}

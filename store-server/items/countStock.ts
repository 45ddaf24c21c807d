import type { z } from 'zod'
import { refuse } from '../refusal'
import type { CallContext } from '../restCalls'
import { refuseTakenNumbers } from './catalogueIndex'
import type { stockChange } from './itemInput'
import { checkUnitCount, storedItem } from './itemRules'
import { isSerialised } from '../../src/catalogue/stockedUnits'
import { addUnits, bookMovement, stockOf, takeUnits } from './stock'
import { roundFinely } from '../../src/common/numbers/rounding'

/** A change of one batch's stock by hand. Plain stock may go below 0, as it may by a sale. */
export async function countStock(
  { maindb, session, shop }: CallContext,
  { item_id, stockKey, newQuantity, uUnit, comment, uniqueDetails }: z.output<typeof stockChange>
): Promise<void> {
  const [{ info, batches }, inventory] = await storedItem(maindb, item_id)
  const [only, ...others] = Object.values(batches)
  if (!stockKey && others.length) refuse(`Please choose a batch of ${info.name}.`)
  const batch = (stockKey ? batches[stockKey] : only) ?? refuse(`${info.name} has no such batch.`)
  if (uUnit && !batch.unitsInfo[uUnit]) refuse(`${info.name} is not counted in this unit.`)

  if (isSerialised(info)) {
    checkUnitCount(Math.abs(newQuantity), uniqueDetails)
    const entry = stockOf(inventory, batch.stockKey)
    if (newQuantity < 0) takeUnits(entry, uniqueDetails, info.name)
    else await refuseTakenNumbers(shop, uniqueDetails).then(() => addUnits(entry, uniqueDetails))
  }
  const movement = { quantity: roundFinely(newQuantity), unitId: uUnit, comment }
  bookMovement(inventory, batch, { ...movement, time: Date.now(), user: session.user.name })
  maindb.put(inventory)
}

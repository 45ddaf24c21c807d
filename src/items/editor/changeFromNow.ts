import type { InventoryDocument } from '../../catalogue/itemDocuments'
import { roundFinely } from '../../common/numbers/rounding'
import type { Services } from '../../core/services'
import { presentDocument } from '../../store-link/databases/presentData'

interface ShownStock {
  itemId: number
  stockKey: string
  quantity: number
  /** "96 Nos" */
  inUnit(quantity: number): string
}

/**
 * What to book of a change that was typed beside the stock as it was when the details opened. Where others have
 * changed that since, only the person at the shelf knows whether he counted goods or moved them: so he is asked how
 * many are there. Gives nothing when he breaks off.
 */
export async function changeFromNow(
  services: Services,
  { itemId, stockKey, quantity: shown, inUnit }: ShownStock,
  typed: number
): Promise<number | undefined> {
  const { stock } = await presentDocument<InventoryDocument>(services, `inventory_${itemId}`)
  const present = stock[stockKey]?.quantity ?? 0
  if (present === shown) return typed

  const [counted, moved] = [shown + typed, present + typed].map(roundFinely).map(inUnit)
  const answer = await services.popups.show({
    title: 'The stock has changed',
    text: `You saw ${inUnit(shown)}. Others have made it ${inUnit(present)} meanwhile. How many are there now, with your change?`,
    buttons: [{ text: 'Cancel' }, { text: moved }, { text: counted, isPositive: true }]
  })
  if (answer === moved) return typed
  return answer === counted ? roundFinely(shown + typed - present) : undefined
}

import type { InventoryDocument } from '../../documents'
import { refuse } from '../../refusal'
import type { CallContext } from '../../restCalls'
import { uniqueNumbers } from '../../sales/openSale/uniqueUnits'
import { availableUnits } from '../../items/stock'

export async function refuseTakenNumbers({ maindb }: CallContext, numbers: string[]): Promise<void> {
  const stock = (await maindb.list<InventoryDocument>('inventory')).flatMap(({ stock }) => Object.values(stock))
  const known = new Set(stock.flatMap(availableUnits).flatMap(uniqueNumbers))
  const taken = numbers.filter(number => known.has(number))
  if (taken.length) refuse(`In use already: ${taken.join(', ')}`)
}

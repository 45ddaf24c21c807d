/** The demonstration shop's kitchen: `KITCHEN.rice` is the id of that item's document. */
import { LISTED_ITEM_COUNT } from '../../store-server/demoData/goods'
import type { InventoryDocument } from '../../store-server/documents'
import type { StoreServer } from '../../store-server/storeServer'

const [rice, dal, batter, pack, idli] = [4, 3, 2, 1, 0].map(fromEnd => `item_${LISTED_ITEM_COUNT - fromEnd}`)
export const KITCHEN = { rice, dal, batter, pack, idli }
export const [NOS, KG, GRAM] = [1, 2, 3]

export const inventoryOf = ({ databases }: StoreServer, itemId: string) =>
  databases.maindb.get<InventoryDocument>(itemId.replace('item', 'inventory'))

/** What each batch holds, the oldest first. */
export const batchStock = async (server: StoreServer, itemId: string): Promise<number[]> =>
  Object.values((await inventoryOf(server, itemId)).stock).map(({ quantity }) => quantity)

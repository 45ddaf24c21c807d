import { z } from 'zod'
import type { InventoryDocument, ItemBatch, ItemDocument, ItemInfo, StockEntry, UnitsInfo } from '../documents'
import type { DocumentStore } from '../documentStore'
import * as field from '../fields'
import { firstStock, itemFields, type FirstStock } from '../items/itemInput'
import { refuse } from '../refusal'
import { restCall, type CallContext, type RestCalls } from '../restCalls'
import { uniqueDetails, uniqueNumbers } from '../sales/openSale/uniqueUnits'

const ONLY_READS = 'It only reads the stock, which every device has.'

const bIncludeSold = field.orElse(field.flag, false)

export const items: RestCalls = {
  'items/create': restCall({
    verb: 'post',
    right: 'items.create',
    input: z.object({ item: itemFields.extend({ initialStock: field.orElse(z.array(firstStock), []) }) }),
    async answer({ maindb, session }, { item: { initialStock, ...item } }) {
      const info = itemInfo(item)
      const others = await maindb.list<ItemDocument>('item')
      if (others.some(other => other.info.name === info.name && other.info.item_number === info.item_number))
        return { itemExists: true }
      const item_id = await maindb.nextNumber('item')
      // Every item has a batch, or it could not be sold before the first delivery.
      const stocked = (initialStock.length ? initialStock : [{}]).map((stock, index) => ({
        stock,
        stockKey: `id_${item_id}_batch_${Date.now() + index}`
      }))
      maindb.put({
        _id: `item_${item_id}`,
        item_id,
        info,
        batches: byStockKey(stocked, itemBatch(info))
      } as ItemDocument)
      maindb.put({
        _id: `inventory_${item_id}`,
        quantity: stocked.reduce((sum, { stock }) => sum + quantityOf(stock), 0),
        stock: byStockKey(stocked, stockEntry),
        transactions: byStockKey(stocked, (stock, trans_stockKey) => ({
          trans_date: Date.now(),
          trans_user: session.user.name,
          trans_comment: 'Opening stock',
          trans_stockKey,
          trans_batchId: stock.batchId,
          trans_skuName: stock.skuName,
          trans_inventory: quantityOf(stock)
        }))
      } as InventoryDocument)
      return { success: 'Item successfully created', item_id }
    }
  }),

  'items/update': restCall({
    verb: 'put',
    right: 'items.update',
    input: z.object({ item: itemFields.extend({ item_id: field.id }) }),
    async answer(context, { item: { item_id, ...item } }) {
      const stored = await storedItem(context, item_id)
      const info = itemInfo({ ItemType: stored.info.ItemType || undefined, ...item })
      stored.info = { ...stored.info, ...info }
      stored.batches = withPrices(stored.batches, info.unitsInfo)
      context.maindb.put(stored)
      return { success: 'Item successfully updated', item_id: stored.item_id }
    }
  }),

  'items/delete': restCall({
    verb: 'delete',
    right: 'items.delete',
    input: z.object({ item: z.object({ item_id: field.id }) }),
    async answer(context, { item }) {
      const stored = await storedItem(context, item.item_id)
      const inventory = await context.maindb.get(`inventory_${stored.item_id}`)
      for (const document of [stored, inventory]) if (document) context.maindb.put({ ...document, deleted: '1' })
      return { message: 'Item successfully deleted' }
    }
  }),

  'items/validateUniqueDetails': restCall({
    verb: 'post',
    noRight: ONLY_READS,
    input: z.object({ uids: z.array(field.optionalText), bIncludeSold }),
    answer: ({ maindb }, request) => freeOrTaken(maindb, request.uids, request)
  }),
  'items/validateBulkUniqueDetails': restCall({
    verb: 'post',
    noRight: ONLY_READS,
    input: z.object({ uids: z.array(uniqueDetails), bIncludeSold }),
    answer: ({ maindb }, request) => freeOrTaken(maindb, request.uids.flatMap(uniqueNumbers), request)
  }),
  'items/validateSingleUniqueNumber': restCall({
    verb: 'post',
    noRight: ONLY_READS,
    input: z.object({
      uId: field.optionalText,
      bEdit: field.optional(field.flag),
      item_id: field.optional(field.id),
      bIncludeSold
    }),
    answer: ({ maindb }, request) =>
      freeOrTaken(maindb, [request.uId], request, request.bEdit ? `inventory_${request.item_id}` : undefined)
  })
}

function itemInfo(sent: z.output<typeof itemFields>): ItemInfo {
  if (!sent.unitsInfo[sent.baseUnitId]) refuse('Please enter the price of the item in its base unit.')
  // Shops that don't tell item types apart send none; the sales screens list only items that have one.
  const { ItemType = 'Normal' } = sent
  const isprepared = ItemType === 'Prepared'
  return { ...sent, ItemType, isprepared, issellable: ItemType !== 'Ingredient', isbought: !isprepared } as ItemInfo
}

const quantityOf = ({ quantity, uniqueDetails }: FirstStock) =>
  uniqueDetails?.length ? uniqueDetails.length : (quantity ?? 0)

const itemBatch =
  (info: ItemInfo) =>
  ({ batchId, expiry, barcode = '', attributeInfo, skuName, unitsInfo }: FirstStock, stockKey: string): ItemBatch => ({
    stockKey,
    barcode,
    batchId,
    expiry,
    attributeInfo,
    skuName,
    unitsInfo: unitsInfo ?? info.unitsInfo
  })

function stockEntry(stock: FirstStock): StockEntry {
  const { uniqueDetails = [] } = stock
  const units = uniqueDetails.map((info, index) => [index + 1, { itemAvailable: true, sold: false, info }] as const)
  return { quantity: quantityOf(stock), ...(units.length > 0 && { uniqueDetails: Object.fromEntries(units) }) }
}

const byStockKey = <Value>(
  stocked: { stock: FirstStock; stockKey: string }[],
  value: (stock: FirstStock, stockKey: string) => Value
) => Object.fromEntries(stocked.map(({ stock, stockKey }) => [stockKey, value(stock, stockKey)]))

/** Batches have prices of their own; with a single one, the item's prices are meant for it. */
function withPrices(batches: ItemDocument['batches'], unitsInfo: UnitsInfo): ItemDocument['batches'] {
  const [only, ...others] = Object.values(batches)
  return only && !others.length ? { [only.stockKey]: { ...only, unitsInfo } } : batches
}

async function storedItem({ maindb }: CallContext, item_id: number): Promise<ItemDocument> {
  const item = await maindb.get<ItemDocument>(`item_${item_id}`)
  return item && !item.deleted ? item : refuse('This item was deleted in the meantime.')
}

/** True when all numbers are free, else a text that names the taken ones. A sold unit may come back into stock. */
async function freeOrTaken(
  maindb: DocumentStore,
  numbers: string[],
  { bIncludeSold }: { bIncludeSold: boolean },
  except?: string
): Promise<true | string> {
  const inventories = (await maindb.list<InventoryDocument>('inventory')).filter(({ _id }) => _id !== except)
  const units = inventories.flatMap(({ stock }) =>
    Object.values(stock).flatMap(({ uniqueDetails = {} }) => Object.values(uniqueDetails))
  )
  const known = new Set(
    units.filter(unit => (unit.sold ? bIncludeSold : unit.itemAvailable)).flatMap(({ info }) => uniqueNumbers(info))
  )
  const taken = numbers.filter(number => number && known.has(number))
  return taken.length ? `In use already: ${taken.join(', ')}` : true
}

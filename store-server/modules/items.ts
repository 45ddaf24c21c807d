import type {
  InventoryDocument,
  ItemBatch,
  ItemDocument,
  ItemInfo,
  StockEntry,
  UniqueDetails,
  UnitsInfo
} from '../documents'
import type { DocumentStore } from '../documentStore'
import { asNumber, asText } from '../input'
import { refuse } from '../refusal'
import type { CallContext, RestCalls } from '../restCalls'
import { uniqueNumbers } from '../sales/openSale/uniqueUnits'

/** What the item form sends as the first stock: an entry for each batch or variant. */
interface FirstStock {
  batchId?: string
  quantity?: unknown
  expiry?: string
  barcode?: string
  unitsInfo?: UnitsInfo
  attributeInfo?: Record<string, string>
  skuName?: string
  uniqueDetails?: UniqueDetails[]
}

type SentItem = Partial<ItemInfo> & { item_id?: unknown; initialStock?: FirstStock[] }

interface ItemRequest {
  item?: SentItem
}

interface UniqueNumbersRequest {
  bIncludeSold?: unknown
}

/** The fields of the form that are part of an item; the others only serve the form. */
const ITEM_FIELDS = [
  'name',
  'brandId',
  'categoryId',
  'supplier_id',
  'item_number',
  'uniqueItemCode',
  'description',
  'purchasePrice',
  'sellingPrice',
  'mrp',
  'reorderLevel',
  'reorderQuantity',
  'is_serialized',
  'imeiCount',
  'hasExpiryDate',
  'purchaseUnitId',
  'sellingUnitId',
  'conversionFactor',
  'discountId',
  'hasBatchNumber',
  'bOTG',
  'bSPTaxInclusive',
  'bPPTaxInclusive',
  'purchaseTaxes',
  'salesTaxes',
  'hasVariants',
  'attributes',
  'ItemType',
  'hsn',
  'salesSlab',
  'purchaseSlab',
  'density',
  'isWarranty',
  'warranty',
  'warrantyTerms',
  'baseUnitId',
  'defaultPurchaseUnitId',
  'defaultSellingUnitId',
  'multipleUnits',
  'unitsInfo',
  'subCategories',
  'images',
  'bAvailableForPurchaseOrder',
  'bReadQtyFromWeighingMachine'
] as const satisfies (keyof ItemInfo)[]

export const items: RestCalls = {
  'items/create': {
    verb: 'post',
    right: 'items.create',
    async answer({ maindb, session }, { item = {} }: ItemRequest) {
      const info = itemInfo(item)
      const others = await maindb.list<ItemDocument>('item')
      if (others.some(other => other.info.name === info.name && other.info.item_number === info.item_number))
        return { itemExists: true }
      const item_id = await maindb.nextNumber('item')
      const stocked = firstStock(item).map((stock, index) => ({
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
  },

  'items/update': {
    verb: 'put',
    right: 'items.update',
    async answer(context, { item = {} }: ItemRequest) {
      const stored = await storedItem(context, item.item_id)
      const info = itemInfo({ ...stored.info, ...item })
      stored.info = { ...stored.info, ...info }
      stored.batches = withPrices(stored.batches, info.unitsInfo)
      context.maindb.put(stored)
      return { success: 'Item successfully updated', item_id: stored.item_id }
    }
  },

  'items/delete': {
    verb: 'delete',
    right: 'items.delete',
    async answer(context, { item = {} }: ItemRequest) {
      const stored = await storedItem(context, item.item_id)
      const inventory = await context.maindb.get(`inventory_${stored.item_id}`)
      for (const document of [stored, inventory]) if (document) context.maindb.put({ ...document, deleted: '1' })
      return { message: 'Item successfully deleted' }
    }
  },

  'items/validateUniqueDetails': {
    verb: 'post',
    answer: ({ maindb }, request: UniqueNumbersRequest & { uids?: unknown[] }) =>
      freeOrTaken(maindb, (request.uids ?? []).map(asText), request)
  },
  'items/validateBulkUniqueDetails': {
    verb: 'post',
    answer: ({ maindb }, request: UniqueNumbersRequest & { uids?: UniqueDetails[] }) =>
      freeOrTaken(maindb, (request.uids ?? []).flatMap(uniqueNumbers), request)
  },
  'items/validateSingleUniqueNumber': {
    verb: 'post',
    answer: ({ maindb }, request: UniqueNumbersRequest & { uId?: unknown; bEdit?: unknown; item_id?: unknown }) =>
      freeOrTaken(
        maindb,
        [asText(request.uId)],
        request,
        request.bEdit ? `inventory_${asText(request.item_id)}` : undefined
      )
  }
}

function itemInfo(sent: SentItem): ItemInfo {
  const fields = Object.fromEntries(
    ITEM_FIELDS.filter(name => sent[name] !== undefined).map(name => [name, sent[name]])
  )
  // Shops that don't tell item types apart send none; the sales screens list only items that have one.
  const info = { ...fields, ItemType: sent.ItemType || 'Normal' } as ItemInfo
  if (!info.name) refuse('Please enter the name of the item.')
  if (!info.unitsInfo?.[info.baseUnitId]) refuse('Please enter the price of the item in its base unit.')
  const isprepared = info.ItemType === 'Prepared'
  return { ...info, isprepared, issellable: info.ItemType !== 'Ingredient', isbought: !isprepared }
}

/** Every item has a batch, or it could not be sold before the first delivery. */
const firstStock = ({ initialStock }: SentItem): FirstStock[] =>
  Array.isArray(initialStock) && initialStock.length ? initialStock : [{}]

const quantityOf = ({ quantity, uniqueDetails }: FirstStock) =>
  uniqueDetails?.length ? uniqueDetails.length : (asNumber(quantity) ?? 0)

const itemBatch =
  (info: ItemInfo) =>
  ({ batchId, expiry, barcode = '', attributeInfo, skuName, unitsInfo }: FirstStock, stockKey: string): ItemBatch => ({
    stockKey,
    barcode,
    batchId,
    expiry: expiry || undefined,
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

async function storedItem({ maindb }: CallContext, item_id: unknown): Promise<ItemDocument> {
  const item = await maindb.get<ItemDocument>(`item_${asText(item_id)}`)
  return item && !item.deleted ? item : refuse('This item was deleted in the meantime.')
}

/** True when all numbers are free, else a text that names the taken ones. A sold unit may come back into stock. */
async function freeOrTaken(
  maindb: DocumentStore,
  numbers: string[],
  { bIncludeSold }: UniqueNumbersRequest,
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

/*
 * Turns one item of goods into the two documents that a shop stores for it: the item with its
 * batches, and the inventory with its stock and movements. Both are built from the same list of
 * stocked batches, while units and taxes are worked out by helpers and merged into the item's
 * info.
 */
import type { InventoryDocument, ItemDocument, ItemInfo } from '../documents'
import { roundTo } from '../../src/common/numbers/rounding'
import { barcode, stockedBatches } from './batches'
import type { Shelf } from './catalogue'
import { DAY_MS, STOCK_COUNTED_DAYS_AGO } from './dates'
import type { Goods } from './goods'
import { attributes, idOf, slabs, taxId, units } from './masterData'
import { unitsInfo } from './prices'

/** The item and its stock as it was last counted. */
export function itemDocuments(goods: Goods, today: number): [ItemDocument, InventoryDocument] {
  // Each part pairs a batch with its stock entry. Batches, stock and transactions are all keyed
  // from this list, which gives them the same keys in the same order.
  const stocked = stockedBatches(goods, today)
  const byStockKey = <Value>(value: (part: (typeof stocked)[number]) => Value) =>
    Object.fromEntries(stocked.map(part => [part.batch.stockKey, value(part)]))
  // Each batch gets one movement of its full quantity, so the movements add up to the stock.
  // Rounding to three places keeps sums of weights free of binary noise.
  return [
    { _id: `item_${goods.id}`, item_id: goods.id, info: itemInfo(goods), batches: byStockKey(({ batch }) => batch) },
    {
      _id: `inventory_${goods.id}`,
      quantity: roundTo(3)(stocked.reduce((sum, { entry }) => sum + entry.quantity, 0)),
      stock: byStockKey(({ entry }) => entry),
      transactions: byStockKey(({ batch, entry }) => ({
        trans_date: today - STOCK_COUNTED_DAYS_AGO * DAY_MS,
        trans_user: 'admin',
        trans_comment: 'Stock count',
        trans_stockKey: batch.stockKey,
        trans_batchId: batch.batchId,
        trans_skuName: batch.skuName,
        trans_inventory: entry.quantity
      }))
    }
  ]
}

/**
 * Codes derive from the id, so they differ between items: item 7 gets the code "1007". Goods that
 * keep for a limited number of days have both an expiry date and a batch number.
 */
function itemInfo(goods: Goods): ItemInfo {
  const { shelf, special } = goods
  return {
    name: goods.name,
    categoryId: goods.categoryId,
    subCategories: [{ id: goods.subCategoryId }],
    item_number: barcode(goods.id, 0),
    uniqueItemCode: String(1000 + goods.id),
    description: '',
    ItemType: '',
    hsn: shelf.hsn,
    supplier_id: goods.supplierId,
    ...itemUnits(goods),
    ...itemTaxes(shelf),
    reorderLevel: shelf.reorderLevel,
    reorderQuantity: shelf.reorderLevel * 2,
    is_serialized: Boolean(special.serials?.prefix),
    imeiCount: special.serials?.imeiCount ?? 0,
    hasExpiryDate: Boolean(shelf.keepsDays),
    hasBatchNumber: Boolean(shelf.keepsDays),
    hasVariants: Boolean(special.variants),
    attributes: Object.keys(special.variants ?? {}).map(name => idOf(attributes, name)),
    bOTG: Boolean(special.isPricedAtSale),
    isprepared: false,
    issellable: true,
    isbought: true,
    isWarranty: Boolean(special.warrantyMonths),
    warranty: special.warrantyMonths ?? '',
    warrantyTerms: special.warrantyMonths ? 'months' : '',
    bReadQtyFromWeighingMachine: shelf.unit === 'Kg',
    images: []
  }
}

/**
 * A shelf without a unit sells by the piece. Goods with a box are bought by the box but still sold
 * in the base unit, so a box of them is opened in the shop.
 */
function itemUnits(goods: Goods) {
  const baseUnitId = idOf(units, goods.shelf.unit ?? 'Nos')
  const hasBox = Boolean(goods.special.box)
  return {
    baseUnitId,
    defaultSellingUnitId: baseUnitId,
    defaultPurchaseUnitId: hasBox ? idOf(units, 'Box') : baseUnitId,
    multipleUnits: hasBox,
    unitsInfo: unitsInfo(goods, goods.sellingPrice)
  }
}

function itemTaxes({ gst, cess, isTaxOnTop }: Shelf) {
  // Exempt goods still get a tax entry, the GST of 0 percent. Cess comes on top of a fixed rate
  // but not of a slab, and a rate that master data doesn't list throws.
  const taxes = gst === 'slab' ? [] : [taxId('GST', gst), ...(cess ? [taxId('CESS', 12)] : [])]
  // Slab goods have no fixed taxes, since the slab takes their place; the empty string marks goods
  // without one.
  const slab = gst === 'slab' ? idOf(slabs, 'Clothing') : ''
  // Selling prices include tax unless the shelf adds it on top or the rate is 0; purchase prices
  // are stored without it.
  return {
    purchaseTaxes: taxes,
    salesTaxes: taxes,
    purchaseSlab: slab,
    salesSlab: slab,
    bSPTaxInclusive: !isTaxOnTop && gst !== 0,
    bPPTaxInclusive: false
  } as const
}

/** Small documents and a device that holds them, for the tests of the catalogue. */
import { documentFeed } from './documentFeed'
import { createTestServices } from './testServices'
import type { Services } from '../../src/core/services'
import type { StoredDocument } from '../../src/store-link/databases/storedDocument'
import type { InventoryDocument, ItemBatch, ItemDocument, ItemInfo } from '../../src/catalogue/itemDocuments'

const UNIT = 1

/**
 * Each batch gets its key from its place in the arguments, the first being 0, and its own fields
 * are spread last, so a test can replace the barcode, the units or even the key it is filed under.
 * Without batches the item has an empty `batches`. Unless replaced, one `unitsInfo` object serves
 * the item and all its batches, so changing it in one place changes it in the others.
 */
export function itemDocument(id: number, info: Partial<ItemInfo> = {}, ...batches: Partial<ItemBatch>[]): ItemDocument {
  const unitsInfo = { [UNIT]: { refUnitId: UNIT, factor: 1, purchasePrice: 50, mrp: 80, pProfilesData: {} } }
  const stocked = batches.map((batch, position) => ({
    stockKey: stockKey(id, position),
    barcode: '',
    unitsInfo,
    ...batch
  }))
  return {
    _id: `item_${id}`,
    item_id: id,
    info: {
      name: `Item ${id}`,
      categoryId: 1,
      ItemType: 'Normal',
      baseUnitId: UNIT,
      defaultSellingUnitId: UNIT,
      defaultPurchaseUnitId: UNIT,
      unitsInfo,
      purchaseTaxes: [],
      salesTaxes: [],
      bSPTaxInclusive: true,
      bPPTaxInclusive: false,
      ...info
    },
    batches: Object.fromEntries(stocked.map(batch => [batch.stockKey, batch]))
  }
}

/**
 * The quantity is split evenly: 10 over 2 batches gives `id_4_batch_0` and `id_4_batch_1` 5 each
 * for item 4. Choose numbers that divide, as nothing is rounded.
 */
export function inventoryDocument(id: number, quantity: number, batches = 1): InventoryDocument {
  const stock = Array.from({ length: batches }, (_, position) => [
    stockKey(id, position),
    { quantity: quantity / batches }
  ])
  return {
    _id: `inventory_${id}`,
    quantity,
    stock: Object.fromEntries(stock) as InventoryDocument['stock'],
    transactions: {}
  }
}

/**
 * Item and inventory documents must build the key alike, or a batch would not find its stock.
 */
const stockKey = (id: number, position: number) => `id_${id}_batch_${position}`

export interface TestCatalogue {
  services: Services
  /** One batch of changes. */
  bring(...documents: StoredDocument[]): void
}

export function catalogueWith(...documents: StoredDocument[]): TestCatalogue {
  const { pouchPreChangesHelper, hand, endBatch } = documentFeed()
  const services = createTestServices({ pouchPreChangesHelper })
  // Both services are read before the first documents come, so that whatever they set up on being
  // read is in place by then.
  void [services.AppSettingDataSvc, services.itemDataSvc]

  // All documents of one call form one batch, in the order given; a second call makes a second
  // batch.
  function bring(...changed: StoredDocument[]): void {
    changed.forEach(hand)
    endBatch()
  }

  bring(...documents)
  return { services, bring }
}

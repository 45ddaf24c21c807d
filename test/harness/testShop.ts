/*
 * Builds the documents of a tiny shop and starts a store server on them. Each article becomes an
 * item and an inventory document that share one stock key, and these join a unit, a tax, a
 * category and a customer in the main database. The documents are built once, when the module
 * loads. Tests name the goods and the customer by the exported numbers.
 */
import type {
  CustomerDocument,
  InventoryDocument,
  ItemDocument,
  ItemInfo,
  StockEntry,
  StoredDocument,
  UniqueDetails
} from '../../store-server/documents'
import { startStoreServer, type StoreServer, type StoreServerOptions } from '../../store-server/storeServer'

/**
 * The small shop is spread last, so `data` in the options is replaced as a whole and not merged;
 * other options pass through.
 */
export function startTestShop(options: StoreServerOptions = {}): Promise<StoreServer> {
  return startStoreServer({ ...options, ...SMALL_SHOP })
}

const PIECE = 1
const BOX = 2

export const TEA = 1
export const SALT = 2
export const PHONE = 3
export const HONEST_ANNA = 11

export const stockKeyOf = (item_id: number) => `id_${item_id}_batch_1`

const phones: UniqueDetails[] = [
  { serialnumber: 'S1', imeiNumbers: ['350001'] },
  { serialnumber: 'S2', imeiNumbers: ['350002'] }
]

const anna: CustomerDocument = {
  _id: `customer_${HONEST_ANNA}`,
  person_id: HONEST_ANNA,
  first_name: 'Anna',
  last_name: 'Rao',
  company_name: '',
  phone_number: '9800000001',
  state_name: 'Kerala',
  allow_credit: 'Allow',
  credit_limit: 500,
  credit_balance: 100
}

/**
 * This list calls `goods` while the module loads, so the unit numbers and `stockKeyOf` have to be
 * declared above it. `goods` itself may stand below, being a function declaration.
 */
const documents: StoredDocument[] = [
  { _id: `unit_${BOX}`, id: BOX, name: 'Box', description: '' },
  { _id: 'tax_1', id: 1, name: 'GST', percent: 18 },
  { _id: 'category_1', id: 1, name: 'Groceries', description: '', subCat: [] },
  ...goods(TEA, { name: 'Tea', salesTaxes: [1], hsn: '0902', reorderLevel: 5 }, 100, { quantity: 10 }),
  ...goods(SALT, { name: 'Salt; fine', salesTaxes: [] }, 20, { quantity: 50 }),
  ...goods(PHONE, { name: 'Phone', salesTaxes: [1], bSPTaxInclusive: true, is_serialized: true, imeiCount: 1 }, 1180, {
    quantity: 2,
    uniqueDetails: Object.fromEntries(phones.map((info, index) => [index, { itemAvailable: true, sold: false, info }]))
  }),
  anna
] as StoredDocument[]

/** A handful of goods and one customer, small enough to add up in the head. `serverForTests(SMALL_SHOP)` opens it. */
export const SMALL_SHOP = { data: { maindb: documents } } satisfies StoreServerOptions

/**
 * Fields in `info` win over the common ones, which is how the phone becomes serialized.
 */
function goods(
  item_id: number,
  info: Partial<ItemInfo>,
  sellingPrice: number,
  stock: StockEntry
): [ItemDocument, InventoryDocument] {
  // Prices grow with the factor, and buying costs half of selling. Tea at 100 a piece is bought at
  // 50; its box of 12 sells for 1200 and is bought at 600.
  const unit = (factor: number) => ({
    refUnitId: PIECE,
    factor,
    purchasePrice: (sellingPrice * factor) / 2,
    mrp: sellingPrice * factor,
    pProfilesData: { 1: { sellingPrice: sellingPrice * factor } }
  })
  const unitsInfo = { [BOX]: unit(12), [PIECE]: unit(1) }
  const stockKey = stockKeyOf(item_id)
  const common = {
    categoryId: 1,
    ItemType: 'Normal',
    purchaseTaxes: [],
    baseUnitId: PIECE,
    defaultSellingUnitId: PIECE,
    unitsInfo,
    is_serialized: false,
    imeiCount: 0
  }
  // The whole stock lies in a single batch, so its entry also gives the total quantity.
  return [
    {
      _id: `item_${item_id}`,
      item_id,
      info: { ...common, ...info } as ItemInfo,
      batches: { [stockKey]: { stockKey, barcode: '', unitsInfo } }
    },
    { _id: `inventory_${item_id}`, quantity: stock.quantity, stock: { [stockKey]: stock }, transactions: {} }
  ]
}

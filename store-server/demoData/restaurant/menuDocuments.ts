/** The menu as master data and items. Dishes have no taxes of their own: the default tax profile gives them. */
import { DEFAULT_PRICE_PROFILE_ID } from '../../baseIds'
import type { InventoryDocument, ItemDocument, ItemInfo, ProfileDocument, StoredDocument } from '../../documents'
import { idOf, units } from '../masterData'
import { MENU, type Course, type Dish } from './menu'

/**
 * The tax profile and the rate documents refer to each other by these numbers, so both take them
 * from here.
 */
const [GST_5, GST_18, VAT] = [1, 2, 3]
const SERVICE_CHARGE = 1
/**
 * Opening quantity of whatever isn't prepared, in the item's own unit; a quarter of it, 12, is the
 * reorder level.
 */
const STOCK = 48
/** What a dish costs the kitchen, of its price. */
const COST_SHARE = 0.4

export const TAX_PROFILE: ProfileDocument = {
  _id: 'profile_1',
  id: 1,
  name: 'Dine In',
  description: 'Food and drinks served in the house',
  slab: 0,
  normalTaxes: [GST_18],
  preparedTaxes: [GST_5],
  liquorTaxes: [VAT],
  charges: [SERVICE_CHARGE]
}

const rates = [
  { _id: `tax_${GST_5}`, id: GST_5, name: 'GST', percent: 5 },
  { _id: `tax_${GST_18}`, id: GST_18, name: 'GST', percent: 18 },
  { _id: `tax_${VAT}`, id: VAT, name: 'VAT', percent: 10 },
  { _id: `charge_${SERVICE_CHARGE}`, id: SERVICE_CHARGE, name: 'Service Charge', percent: 5 }
]

/**
 * Looks for the very object in `MENU`: a copy of a course would not be found and would get
 * category 0.
 */
const categoryId = (course: Course) => MENU.indexOf(course) + 1
/**
 * One flat list serves both `dishId` and `menuDocuments`, so their numbers agree. Starters has 8
 * dishes, so Idli Sambar stands at place 8 and becomes item 9.
 */
const listed = MENU.flatMap(course => course.dishes.map(dish => ({ course, dish })))

/**
 * Needs the exact name. An unknown one throws, since `findIndex` gives -1 and the number would
 * otherwise be 0; of two dishes with the same name, the first is found.
 */
export function dishId(name: string): number {
  const place = listed.findIndex(({ dish }) => dish[0] === name)
  if (place < 0) throw new Error(`The menu has no "${name}"`)
  return place + 1
}

export const menuDocuments = (): StoredDocument[] => [
  ...units,
  ...rates,
  TAX_PROFILE,
  ...MENU.map(course => ({
    _id: `category_${categoryId(course)}`,
    id: categoryId(course),
    name: course.name,
    subCat: []
  })),
  ...listed.flatMap(({ course, dish }, place) => dishDocuments(place + 1, course, dish))
]

function dishDocuments(item_id: number, course: Course, dish: Dish): [ItemDocument, InventoryDocument] {
  const info = dishInfo(item_id, course, dish)
  // The item's batch and the inventory's stock entry are matched by this key, so both must use the
  // same one. The fixed date keeps it the same each time the documents are made.
  const stockKey = `id_${item_id}_batch_${Date.UTC(2025, 0, 6)}`
  const quantity = course.type === 'Prepared' ? 0 : STOCK
  return [
    {
      _id: `item_${item_id}`,
      item_id,
      info,
      batches: { [stockKey]: { stockKey, barcode: '', unitsInfo: info.unitsInfo } }
    },
    { _id: `inventory_${item_id}`, quantity, stock: { [stockKey]: { quantity } }, transactions: {} }
  ]
}

function dishInfo(item_id: number, course: Course, [name, price, special = {}]: Dish): ItemInfo {
  const { type } = course
  const unitId = idOf(units, special.unit ?? 'Nos')
  // An ingredient's listed price is already what the kitchen pays. For a dish it is the selling
  // price, so one at 120 costs 120 × 0.4 = 48.
  const purchasePrice = type === 'Ingredient' ? price : price * COST_SHARE
  const pProfilesData = { [DEFAULT_PRICE_PROFILE_ID]: { sellingPrice: price } }
  // Each item has a single unit, which is base, selling and purchase unit at once; hence the one
  // entry refers to itself with factor 1.
  return {
    name,
    categoryId: categoryId(course),
    subCategories: [],
    item_number: String(100 + item_id),
    uniqueItemCode: String(100 + item_id),
    ItemType: type,
    hsn: type === 'Prepared' ? '996331' : '',
    baseUnitId: unitId,
    defaultSellingUnitId: unitId,
    defaultPurchaseUnitId: unitId,
    unitsInfo: { [unitId]: { refUnitId: unitId, factor: 1, purchasePrice, mrp: price, pProfilesData } },
    purchaseTaxes: [],
    salesTaxes: [],
    bSPTaxInclusive: false,
    bPPTaxInclusive: false,
    reorderLevel: type === 'Prepared' ? 0 : STOCK / 4,
    is_serialized: false,
    imeiCount: 0,
    attributes: [],
    bOTG: Boolean(special.isPricedAtSale),
    isprepared: type === 'Prepared',
    issellable: type !== 'Ingredient',
    isbought: type !== 'Prepared'
  }
}

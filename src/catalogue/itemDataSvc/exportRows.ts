/** Items as the rows of a sheet: one a batch, and one more for each further serialised unit. */
import type { Services } from '../../core/services'
import type { UniqueDetails } from '../../common/screenKit'
import type { FullItem, StockedBatch } from '../itemRecords'

type Row = Record<string, unknown>

/**
 * Every row of itemsArray has the same keys in the same order, so the first row can serve as the
 * heading. batchesArray is always empty.
 */
export interface ExportRows {
  itemsArray: Row[]
  batchesArray: Row[]
}

export interface ExportSupplier {
  person_id: number | string
  company_name?: string
}

/**
 * These are left out of the named columns when the app type is restaurant. The names must equal
 * the keys that unitCells writes and those in FIELD_OF_COLUMN, or the cells stay empty.
 */
const SERIAL_COLUMNS = ['Has Serial Number', 'IMEI COUNT', 'SERIAL NUMBER', 'IMEI NUMBERS']

// prettier-ignore
const COLUMNS = [
  'Name', 'Category Name', 'Sub Category', 'Barcode', 'Item Code', 'Item Type', 'Description', 'Supplier Name',
  'Has Expiry Date', 'Expiry', 'Has Batch Number', 'Batch Id', 'Auto Generated Barcode', 'OTG', 'PP Tax Inclusive',
  'Purchase Price', 'MRP', 'SP Tax Inclusive', 'Selling Price', 'Purchase Unit Name', 'Conversion Factor',
  'Selling Unit Name', 'Discount%', 'Quantity', 'Reorder Level', 'Reorder Quantity', ...SERIAL_COLUMNS, 'Has Variants',
  'Attributes', 'SKU Name', 'HSN', 'Sales Slab', 'Purchase Slab', 'Density', 'Has Warranty', 'Warranty',
  'Warranty Terms', 'Images', 'Quorvane Market', 'Read from Weighing Machine'
]

/** Columns that take a field as it is. */
const FIELD_OF_COLUMN: Record<string, keyof FullItem> = {
  Name: 'name',
  Barcode: 'item_number',
  'Item Code': 'uniqueItemCode',
  'Item Type': 'ItemType',
  Description: 'description',
  'Reorder Level': 'reorderLevel',
  'Reorder Quantity': 'reorderQuantity',
  'Has Serial Number': 'is_serialized',
  'IMEI COUNT': 'imeiCount',
  'Has Expiry Date': 'hasExpiryDate',
  'Has Batch Number': 'hasBatchNumber',
  OTG: 'bOTG',
  'SP Tax Inclusive': 'bSPTaxInclusive',
  'PP Tax Inclusive': 'bPPTaxInclusive',
  'Has Variants': 'hasVariants',
  HSN: 'hsn',
  'Sales Slab': 'salesSlab',
  'Purchase Slab': 'purchaseSlab',
  Density: 'density',
  'Has Warranty': 'isWarranty',
  Warranty: 'warranty',
  'Warranty Terms': 'warrantyTerms'
}

/** Any other field of the first item becomes a column under its own name. */
// prettier-ignore
const INTERNAL_FIELDS = new Set<string>([
  ...Object.values(FIELD_OF_COLUMN), 'item_id', 'isprepared', 'issellable', 'isbought', 'attributes', 'categoryId',
  'defaultPurchaseUnitId', 'defaultSellingUnitId', 'expiry', 'quantity', 'salesTaxes', 'purchaseTaxes', 'supplier_id',
  '_rev', '_id', '$index', 'bomData', 'multipleUnits', 'unitsInfo', 'baseUnitId', 'categoryInfo', 'tax1_percent',
  'tax2_percent', 'brandId', 'loyalityId', 'purchaseUnitId', 'sellingUnitId', 'purchasePrice', 'mrp', 'sellingPrice',
  'conversionFactor', 'discountId', 'discount', 'images', 'bAvailableForPurchaseOrder', 'bReadQtyFromWeighingMachine'
])

/**
 * Builds the cells of each item once, adds its tax cells, then makes the rows of its batches. Rows
 * are cut down to the chosen columns only after the last item, because each item can still add tax
 * columns. Items are read one after the other, which keeps the rows in the order of the items.
 */
export async function exportDataFormat(
  services: Services,
  items: readonly FullItem[],
  suppliers: readonly ExportSupplier[]
): Promise<ExportRows> {
  const { appState, itemDataSvc } = services
  const named = COLUMNS.filter(column => appState.appType !== 'restaurant' || !SERIAL_COLUMNS.includes(column))
  // Only the first item decides which extra fields become columns; a field that only a later item
  // has is not exported. The Set keeps a name once, at its first place, so extra fields stand
  // before the named columns. With no items there are just the named columns and no rows.
  const columns = [...new Set([...Object.keys(items[0] ?? {}), ...named])].filter(name => !INTERNAL_FIELDS.has(name))
  const rows: Row[] = []

  for (const item of items) {
    const ofItem = itemCells(services, item, suppliers)
    // Writes the tax cells into ofItem and adds their headings to columns, for example "GST
    // Purchase Taxes%" with 2. Both calls must come before the rows are made, since each row
    // copies ofItem.
    itemDataSvc.getTaxById(item.purchaseTaxes ?? [], 'Purchase Taxes%', ofItem, columns)
    itemDataSvc.getTaxById(item.salesTaxes ?? [], 'Sales Taxes%', ofItem, columns)
    // A failed read gives nothing instead of throwing, so such an item adds no row and the export
    // goes on. An item without batches adds none either.
    for (const batch of (await itemDataSvc.getBatchesByItemId(item.item_id))?.batches ?? []) {
      // The default stands in for a batch without serialised units, which thus still gets its one
      // row, with an empty serial number.
      const [first = { serialnumber: '', imeiNumbers: [] }, ...further] = batch.uniqueDetails
      // Only the first row of a batch carries the item and its prices. A batch with three units
      // gives three rows, the second and third with nothing but their serial and IMEI numbers, so
      // the quantity isn't repeated.
      rows.push({ ...ofItem, ...batchCells(services, item, batch), ...unitCells(first) }, ...further.map(unitCells))
    }
  }
  // Gives each row all columns, also those that a later item's taxes added. Because of the ||, a 0
  // or a false becomes an empty cell just as a missing value does.
  const itemsArray = rows.map(row => Object.fromEntries(columns.map(column => [column, row[column] || ''])))
  return { itemsArray, batchesArray: [] }
}

/**
 * Makes a new object for each item, to which the caller adds the tax cells. The item's own fields
 * are spread in first, so that the extra columns named after a field find their value; the named
 * columns are then added beside them.
 */
function itemCells({ itemDataSvc }: Services, item: FullItem, suppliers: readonly ExportSupplier[]): Row {
  return {
    ...item,
    ...Object.fromEntries(Object.entries(FIELD_OF_COLUMN).map(([column, field]) => [column, item[field]])),
    'Category Name': itemDataSvc.getCategoryById(item.categoryId)?.name,
    'Sub Category': item.subCategories.map(({ id }) => itemDataSvc.getSubCategoryById(id)?.name).join('|'),
    'Supplier Name': itemDataSvc.getSupplierById(item.supplier_id, suppliers)?.company_name,
    Attributes: item.attributes?.map(id => itemDataSvc.getAttributeName(id)).join('/'),
    Images: item.images?.at(-1)?.localImage,
    'Quorvane Market': item.bAvailableForPurchaseOrder === false ? 'No' : 'Yes',
    'Read from Weighing Machine': item.bReadQtyFromWeighingMachine ? 'Yes' : 'No'
  }
}

/**
 * Takes the purchase price and conversion factor from the item's default purchase unit, and the
 * MRP and selling price from its default selling unit. A batch that lacks one of these units gives
 * undefined there, which ends as an empty cell.
 */
function batchCells({ itemDataSvc }: Services, item: FullItem, batch: StockedBatch): Row {
  const bought = batch.unitsInfo?.[item.defaultPurchaseUnitId]
  const sold = batch.unitsInfo?.[item.defaultSellingUnitId]
  const prices = sold?.pProfilesData ?? {}
  // Takes the price of the default price profile, or the first profile's price when the batch has
  // none for the default. The discount comes from the same profile as the price.
  const price = prices[itemDataSvc.getDefaultPProfileId() ?? ''] ?? Object.values(prices)[0]
  // The expiry is a Date, and only for items that have expiry dates. A batch with listed units
  // counts those: three units give 3, whatever its stored quantity; without units the stored
  // quantity is used.
  return {
    Expiry: item.hasExpiryDate && batch.expiry && new Date(batch.expiry),
    'Batch Id': batch.batchId,
    'SKU Name': batch.skuName,
    'Auto Generated Barcode': batch.barcode,
    'Purchase Price': bought?.purchasePrice,
    'Conversion Factor': bought?.factor,
    MRP: sold?.mrp,
    'Selling Price': price?.sellingPrice,
    'Discount%': itemDataSvc.getDiscountById(price?.discountId)?.discount,
    Quantity: batch.uniqueDetails.length || batch.quantity,
    'Purchase Unit Name': itemDataSvc.getUnitById(item.defaultPurchaseUnitId)?.name,
    'Selling Unit Name': itemDataSvc.getUnitById(item.defaultSellingUnitId)?.name
  }
}

/**
 * Serves both the first row of a batch, merged over the item and batch cells, and the further
 * rows, which consist of these two cells alone.
 */
const unitCells = (unit: UniqueDetails): Row => ({
  'SERIAL NUMBER': unit.serialnumber,
  'IMEI NUMBERS': unit.imeiNumbers
})

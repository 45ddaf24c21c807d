/** The texts that a label design can place, for one batch of one item. */
import dayjs from 'dayjs'
import type { Services } from '../../core/services'
import type { InventoryDocument, ItemDocument, ItemInfo, StoredBatch } from '../../catalogue/itemDocuments'
import { stockedBatches } from '../../catalogue/pricedBatch'
import { sellingPriceOf } from '../../catalogue/sellingPrice'
import { fullName } from '../../people/fullName'
import type { BarcodeSettings } from '../../settings/settingsDocument'

export interface LabelRow {
  [key: string]: string | number | boolean | undefined
  sn: string
  name: string
  barcode: string
  copies?: number
  /** Places that stay empty on the first sheet. */
  offset?: number
}

/** A row of the label list. */
export interface ListedLabel extends LabelRow {
  _id: string
  item_id: number
  /** Names the row. */
  stockKey: string
  isChecked: boolean
  /** As the shop had them when the row was made: whoever has typed another text wants that one. */
  mrpRead?: LabelRow['mrp']
  sellingPriceRead?: LabelRow['sellingPrice']
}

export interface LabelField {
  key: string
  label: string
}

export type LabelBatch = StoredBatch & { quantity?: number }

export interface LabelMaker {
  rowOf(item: ItemInfo, batch: LabelBatch): LabelRow
  /** A row for each batch that has stock; `position` numbers them: 3(1), 3(2). */
  rowsOf(item: ItemDocument, inventory: Pick<InventoryDocument, 'stock'>, position: number): ListedLabel[]
}

const OWNER_FIELDS = ['email', 'phone', 'address', 'bank', 'companyAbout', 'website', 'state', 'gstin'] as const
const NOT_ASKED = ['barcodeImage', 'space', 'email', 'phone', 'bank', 'website', 'state', 'gstin']

/** The fields that can be changed before printing: the number, then those of the design in use. */
export function askedFields({ designs, currentDesign }: BarcodeSettings = {}): LabelField[] {
  const design = designs?.[Number.parseInt(String(currentDesign), 10)]
  return [{ key: 'sn', label: 'S.No.' }, ...(design?.data ?? []).filter(({ key }) => !NOT_ASKED.includes(key))]
}

/** For one job: what all its labels share is read once. */
export function labelMaker(services: Services): LabelMaker {
  const { appState, displayFilters, itemDataSvc, supplierDataSvc } = services
  const { unitFigure } = displayFilters
  const { ownersInfo = {}, barcode: settings } = appState.mergedConfigurationsData ?? {}
  const listsEmptyBatches = appState.ConfigurationsData?.barcode?.bShowZeroStockItemsOrBatches
  const { company } = ownersInfo
  const ofShop = Object.fromEntries<string>([
    ...OWNER_FIELDS.map(name => [name, ownersInfo[name] || 'N/A'] as const),
    ...(settings?.customBarcodeFields ?? []).map(text => [`custom_${text}`, text] as const)
  ])
  const suppliers = new Map(supplierDataSvc.getAllSuppliers().map(one => [Number(one.person_id), one]))
  const categoryName = remembered((id: number) => itemDataSvc.getCategoryById(id)?.name ?? '')
  const subCategoryName = remembered((id: number) => itemDataSvc.getSubCategoryById(id)?.name ?? '')
  const expiryText = remembered((expiry: string) => `Exp.: ${dayjs(expiry).format('MM/DD/YYYY')}`)

  function skuFull({ attributeInfo = {}, skuName }: LabelBatch): string {
    const values = (skuName || '--').split('/')
    const pairs = Object.keys(attributeInfo).map((id, at) => `${itemDataSvc.getAttributeName(id)}:${values[at] ?? ''}`)
    return pairs.join(', ') || '--'
  }

  function rowOf(item: ItemInfo, batch: LabelBatch): LabelRow {
    // A scan of the label sells one of it.
    const { unitsInfo = item.unitsInfo } = batch
    const unit = unitsInfo[item.defaultSellingUnitId] ?? unitsInfo[item.baseUnitId]
    const price = sellingPriceOf(services, unit)
    const supplier = suppliers.get(Number(item.supplier_id))
    const barcode = item.item_number || batch.barcode
    return {
      sn: 'S.No.',
      expiry: batch.expiry ? expiryText(batch.expiry) : ' Exp.: N.A.',
      mrp: `MRP ${unitFigure(unit?.mrp ?? '')} /-`,
      sellingPrice: price ? `Price ${unitFigure(price.sellingPrice)} /-` : '',
      name: item.name,
      uniqueItemCode: item.uniqueItemCode || '--',
      batchId: batch.batchId,
      skuName: batch.skuName || '--',
      skuFull: skuFull(batch),
      barcode,
      barcodeImage: barcode,
      copies: Math.max(1, Math.ceil(batch.quantity ?? 0)),
      company,
      supplier_name: fullName(supplier) || '--',
      supplier_company: supplier?.company_name || '--',
      Category: item.categoryId ? categoryName(item.categoryId) : 'Catagory',
      SubCategory: item.subCategories?.map(({ id }) => subCategoryName(id)).join(',') || '--',
      bOTG: item.bOTG ? 'On the Go Price' : 'Fixed Price',
      hsn: item.hsn || 'N/A',
      description: item.description || 'N/A',
      bSPTaxInclusive: taxText(item),
      ...ofShop
    }
  }

  return {
    rowOf,
    rowsOf: (item, inventory, position) =>
      stockedBatches(item, inventory)
        .filter(({ quantity }) => quantity > 0 || listsEmptyBatches)
        .map((batch, at) => {
          const { _id, item_id } = item
          const listed = { sn: `${position}(${at + 1})`, _id, item_id, stockKey: batch.stockKey, isChecked: false }
          const row = rowOf(item.info, batch)
          return Object.assign(row, listed, { mrpRead: row.mrp, sellingPriceRead: row.sellingPrice })
        })
  }
}

function taxText({ salesTaxes, bSPTaxInclusive }: ItemInfo): string {
  if (!salesTaxes?.length) return 'No tax applied'
  return bSPTaxInclusive ? 'Prices are tax inclusive' : 'Prices are tax exlusive'
}

/** A whole catalogue asks for the same few texts again and again. */
function remembered<Key>(textOf: (key: Key) => string): (key: Key) => string {
  const texts = new Map<Key, string>()
  return key => texts.get(key) ?? texts.set(key, textOf(key)).get(key) ?? ''
}

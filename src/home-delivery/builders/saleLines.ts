/**
 * The line that an item becomes, and what may speak against selling it. Only `homeDeliveryLogic2.ts` and tests use it:
 * for the sales screens the store server makes the lines, and warns of low stock.
 */
import { hasExpired } from '../../catalogue/hasExpired'
import type { ItemBatch } from '../../catalogue/itemDocuments'
import type { UniqueDetails } from '../../common/screenKit'
import type { Services } from '../../core/services'
import type { DeliveryLine, DeliverySale, FormItem } from './deliverySale'

const COPIED_FROM_ITEM = [
  'name',
  'hsn',
  'ItemType',
  'baseUnitId',
  'description',
  'bSPTaxInclusive',
  'bPPTaxInclusive',
  'hasBatchNumber',
  'bOTG',
  'hasExpiryDate',
  'is_serialized',
  'imeiCount'
] as const

/** One piece, under the sale's next line number. */
export function mapFormItem2SaleItem(
  { AppSettingDataSvc: masterData }: Services,
  item: FormItem,
  { stockKey, batchId, unitsInfo, attributeInfo, skuName, expiry }: ItemBatch,
  sale: DeliverySale,
  unique?: UniqueDetails
): DeliveryLine {
  const unitId = item.defaultSellingUnitId
  const { purchasePrice, mrp, pProfilesData } = unitsInfo[unitId]
  const { sellingPrice, discountId } = pProfilesData[sale.sales_info.pProfileId ?? 0] ?? {}
  return {
    ...Object.fromEntries(COPIED_FROM_ITEM.map(member => [member, item[member]])),
    ...{ stockKey, batchId, unitsInfo, attributeInfo, skuName, expiry, purchasePrice, mrp, sellingPrice },
    item_id: item.item_id,
    slab: masterData.getSlab(item.salesSlab),
    purchaseSlab: masterData.getSlab(item.purchaseSlab),
    origTaxesList: item.salesTaxes.map(id => masterData.getTaxInfo(id)),
    purchaseTaxes: item.purchaseTaxes.map(id => masterData.getTaxInfo(id)),
    unitId,
    unit: masterData.getUnitName(unitId),
    stock_name: 'India',
    item_location: 1,
    discount_percent: masterData.getAllDiscounts().find(({ id }) => id === Number(discountId))?.discount ?? 0,
    line: ++sale.ui.maxLine,
    quantity_purchased: 1,
    serialnumber: unique?.serialnumber,
    imeiNumbers: unique?.imeiNumbers,
    gDiscountPercent: 0,
    itemTaxList: [],
    chargesList: [],
    chargesTaxList: []
  }
}

/** Empty when there is enough. */
export async function checkLowInventory({ itemDataSvc }: Services, itemId: number, quantity: number): Promise<string> {
  const left = (itemDataSvc.getItemByItemId(itemId)?.quantity ?? 0) - quantity
  if (left < 0) return 'Stock Is Less Than Zero. Do you want to proceed?'
  const reorderLevel = (await itemDataSvc.getFullItemJson(itemId))?.reorderLevel ?? 0
  return left < reorderLevel ? 'Stock Is Less Than Reorder Level. Do you want to proceed?' : ''
}

export function checkExpiryDate(item: Pick<FormItem, 'hasExpiryDate'>, batch: Pick<ItemBatch, 'expiry'>): string {
  return item.hasExpiryDate && hasExpired(batch) ? 'Stock Expired.' : ''
}

export function getAllUniqueDetailsUsedInSale({ sale_items, ui }: DeliverySale): void {
  ui.allSerialnumbers = sale_items.flatMap(({ serialnumber }) => serialnumber || [])
  ui.allIMEINumbers = sale_items.flatMap(({ imeiNumbers = [] }) => imeiNumbers)
}

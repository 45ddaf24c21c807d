/** Items, their stock and their labels. */
import { z } from 'zod'
import { BATCH_FIELDS, images, ITEM_FIELDS, typedImei, typedUnits, uniqueDetails, unitsInfo } from '../documents/items'
import {
  any,
  fields,
  flag,
  isoTime,
  list,
  map,
  nothing,
  number,
  optional,
  record,
  text,
  unread,
  type PromisedCalls
} from '../promises'

const told = record({ message: text })
const numbers = list(number)

/** What the forms hold beside the item. A store server leaves it aside. */
const OF_THE_FORM = `isUpdate quantity 1_quantity unit_price cost_price itemNprice is_deleted allow_alt_description
  receiving_quantity discount loyaltyPerc showLoyalty reorder_level discount_expiry expiry_date imei isNewBatch
  convPurchasePrice`

const item = {
  ...fields(`${ITEM_FIELDS} ${OF_THE_FORM}`),
  name: text,
  categoryId: number,
  baseUnitId: number,
  defaultPurchaseUnitId: number,
  defaultSellingUnitId: number,
  unitsInfo,
  purchaseTaxes: numbers,
  salesTaxes: numbers,
  images
}

const firstStock = record({
  quantity: number,
  expiry: optional(isoTime.nullable()),
  unitsInfo,
  uniqueDetails: optional(typedUnits),
  /** Of a variant; its prices stand in the units. */
  ...fields('batchId attributeInfo skuName discount discountId purchasePrice mrp sellingPrice')
})

/** As the details show it, with what was typed in its row. */
const batch = record({
  ...fields(BATCH_FIELDS),
  item_id: number,
  stockKey: text,
  unitsInfo,
  expiry: optional(isoTime.or(text.length(0))),
  ...fields('barcode quantity uniqueDetails discount NewQuantity unit comment addedQty removerQty')
})

/** `itemExists` stands somewhere in the answer where another item has this name and barcode. Then nothing was stored. */
const itemStored = record(fields('success item_id itemExists'))

/** True when all numbers are free. Anything else is a text for the user. */
const areFree = any
const sheet = { data: list(map(any)) }
/** What went wrong, and what went in. */
const sheetStored = list(any)

export const items: PromisedCalls = {
  'POST items/create': [
    { item: record({ ...item, attributes: numbers, initialStock: optional(list(firstStock)) }) },
    itemStored
  ],
  /** The whole item, as its details show it. */
  'PUT items/update': [
    {
      item: record({
        ...item,
        item_id: number,
        ...fields(
          `_id stockKey expiry bomData newquantity trans_comment category purchaseUnit sellingUnit batches batch batchInfo`
        )
      })
    },
    itemStored
  ],
  'DELETE items/delete': [{ item: record({ item_id: number }) }, told],
  'PUT items/saveInventoryRestApi': [
    {
      item_id: number,
      /** In base units; below 0 takes stock away. */
      newQuantity: optional(number),
      stockKey: optional(text),
      uUnit: optional(text),
      uniqueDetails: optional(list(uniqueDetails)),
      ...fields('batchId comment skuName name categoryId stock_location quantity item_number')
    },
    told
  ],
  'PUT items/updateBatch': [{ item: batch }, told],
  'PUT items/updateItemImages': [{ itemId: text, imagesArr: images }, unread],

  /** The serial number, then the IMEI numbers. */
  'POST items/validateUniqueDetails': [{ uids: z.tuple([text], typedImei) }, areFree],
  'POST items/validateBulkUniqueDetails': [{ uids: typedUnits, bIncludeSold: flag }, areFree],
  'POST items/validateSingleUniqueNumber': [{ uId: any, bIncludeSold: flag, ...fields('bEdit item_id') }, areFree],

  'PUT items/export': [nothing, record({ items: list(map(any)) })],
  'GET items/excel': [nothing, text],
  'POST items/importItems2': [sheet, sheetStored],
  'POST items/doExcelImportRestApi': [sheet, sheetStored],

  /** Labels that are printed by hand wait between the client and the page that it opens. */
  'POST common/setBarcodeParamsToPrint': [
    {
      item: list(map(any)),
      barcodeSettings: any,
      printObj: any,
      print: flag,
      preview: flag,
      ...fields('offset bulkBarcode')
    },
    unread
  ],
  'GET common/getBarcodeParamsToPrint': [nothing, map(any)]
}

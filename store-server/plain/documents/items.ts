/** An item, and its stock. */
import { z } from 'zod'
import { any, fields, flag, list, map, number, optional, record, text } from '../promises'

/** By unit: what one of it costs. The base unit is 1 of itself. */
export const unitsInfo = map(
  record({
    refUnitId: number,
    factor: number,
    ...fields('purchasePrice mrp quantity'),
    /** By price profile. */
    pProfilesData: map(record(fields('sellingPrice discountId')))
  })
)

export const uniqueDetails = record({ serialnumber: text, imeiNumbers: list(any) })

/** A number can't keep a zero in front. */
export const typedImei = z.union([number, text.regex(/^0\d*$/, 'is sent as a number')])
/** As somebody has typed them. A unit that leaves the stock is named as the stock has it. */
export const typedUnits = list(record({ serialnumber: text, imeiNumbers: list(typedImei) }))

export const images = list(
  record(fields('localImage localThumbnail created timestamp autoAdded uploaded driveImage driveThumbnail'))
)

export const bomData = {
  prepared_item_id: text,
  unitId: number,
  factor: number,
  ingredient_info: list(record({ unitId: number, orderQuantity: number, ingredientsId: text })),
  ...fields(
    `bom_id _id recipe avgTime selectedDifficultyLevel nutrition created_date created_by updated_date updated_by status
    dirty`
  )
}

export const ITEM_FIELDS = `brandId supplier_id item_number uniqueItemCode description purchasePrice sellingPrice mrp
  reorderLevel reorderQuantity is_serialized imeiCount isprepared issellable isbought hasExpiryDate purchaseUnitId
  sellingUnitId conversionFactor discountId hasBatchNumber bOTG bSPTaxInclusive bPPTaxInclusive purchaseTaxes salesTaxes
  hasVariants attributes ItemType hsn salesSlab purchaseSlab density isWarranty warranty warrantyTerms baseUnitId
  defaultPurchaseUnitId defaultSellingUnitId multipleUnits subCategories bAvailableForPurchaseOrder
  bReadQtyFromWeighingMachine`

export const BATCH_FIELDS = 'batchId expiry attributeInfo skuName discountId item_location'

export const item = record({
  item_id: number,
  info: record({
    name: text,
    categoryId: number,
    ...fields(ITEM_FIELDS),
    unitsInfo,
    images: optional(images),
    bomData: optional(record(bomData))
  }),
  /** By stock key, the latest last. */
  batches: map(record({ stockKey: text, barcode: text, unitsInfo: optional(unitsInfo), ...fields(BATCH_FIELDS) })),
  ...fields('deleted')
})

const stocked = record({
  quantity: number,
  /** The units of a serialised item. */
  uniqueDetails: optional(map(record({ itemAvailable: flag, info: uniqueDetails, ...fields('sold') })))
})

const movement = record({
  trans_inventory: number,
  ...fields('trans_date trans_user trans_comment trans_batchId trans_skuName trans_stockKey trans_unit')
})

export const inventory = record({
  quantity: number,
  stock: map(stocked),
  /** Absent until something has moved. */
  transactions: map(movement).transform(moved => (Object.keys(moved).length ? moved : undefined)),
  ...fields('deleted')
})

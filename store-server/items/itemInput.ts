import { z } from 'zod'
import * as field from '../fields'
import { uniqueDetails } from '../sales/openSale/uniqueUnits'

const flag = field.optional(field.flag)
const text = field.orBlank(field.text)
const ids = field.optional(z.array(field.id))

const profilePrice = z.object({ sellingPrice: field.orElse(field.money, 0), discountId: field.orBlank(field.id) })

/** By unit id. */
export const unitsInfo = field.byId(
  z.object({
    refUnitId: field.id,
    factor: field.quantity.refine(factor => factor > 0, 'The factor of a unit must be above 0.'),
    purchasePrice: field.orElse(field.money, 0),
    mrp: field.orElse(field.money, 0),
    pProfilesData: field.orElse(field.byId(profilePrice), {})
  })
)

/** Until a desktop terminal has saved a picture, its entry holds the image data. */
export const images = z.array(field.openObject({}))

/** The fields of the form that are part of an item; the others only serve the form. */
export const itemFields = z.object({
  name: field.filledText('Please enter the name of the item.'),
  ItemType: field.optional(z.enum(['Normal', 'Prepared', 'Ingredient', 'Liquor'])),
  item_number: text,
  uniqueItemCode: text,
  description: text,
  hsn: field.orBlank(field.key),
  images: field.optional(images),

  brandId: field.orBlank(field.id),
  categoryId: field.orBlank(field.id),
  subCategories: field.optional(z.array(z.object({ id: field.id }))),
  supplier_id: field.orBlank(field.id),

  baseUnitId: field.id,
  defaultPurchaseUnitId: field.optional(field.id),
  defaultSellingUnitId: field.optional(field.id),
  purchaseUnitId: field.optional(field.id),
  sellingUnitId: field.optional(field.id),
  conversionFactor: field.optional(field.quantity),
  density: field.optional(field.quantity),
  multipleUnits: flag,
  unitsInfo,

  purchasePrice: field.optional(field.money),
  sellingPrice: field.optional(field.money),
  mrp: field.optional(field.money),
  discountId: field.orBlank(field.id),
  bOTG: flag,
  bSPTaxInclusive: flag,
  bPPTaxInclusive: flag,
  purchaseTaxes: ids,
  salesTaxes: ids,
  salesSlab: field.orBlank(field.id),
  purchaseSlab: field.orBlank(field.id),

  reorderLevel: field.optional(field.quantity),
  reorderQuantity: field.optional(field.quantity),
  is_serialized: field.orElse(field.flag, false),
  imeiCount: field.orElse(field.wholeNumber(0, 4), 0),
  hasExpiryDate: flag,
  hasBatchNumber: flag,
  hasVariants: flag,
  attributes: ids,
  isWarranty: flag,
  warranty: field.orBlank(field.quantity),
  warrantyTerms: text,
  bAvailableForPurchaseOrder: flag,
  bReadQtyFromWeighingMachine: flag
})

/** What the item form sends as the first stock: an entry for each batch or variant. */
export const firstStock = z.object({
  batchId: text,
  quantity: field.optional(field.quantity),
  expiry: field.optional(field.dateText),
  barcode: field.optional(field.text),
  unitsInfo: field.optional(unitsInfo),
  attributeInfo: field.optional(field.byId(field.text)),
  skuName: text,
  uniqueDetails: field.optional(z.array(uniqueDetails))
})

export type FirstStock = z.output<typeof firstStock>
export type ItemFields = z.output<typeof itemFields>

const NO_CHANGE = 'Please enter by how much the stock changes.'

export const stockChange = z.object({
  item_id: field.id,
  stockKey: field.optional(field.key),
  newQuantity: field.orElse(field.signedQuantity, 0).refine(change => change !== 0, NO_CHANGE),
  uUnit: field.optional(field.id),
  comment: field.optionalText,
  uniqueDetails: field.orElse(z.array(uniqueDetails), [])
})

/** Whatever else the batch carries, its stock least of all, is not changed this way. */
export const batchChange = z.object({
  item_id: field.id,
  stockKey: field.key,
  unitsInfo,
  discountId: field.orBlank(field.id)
})

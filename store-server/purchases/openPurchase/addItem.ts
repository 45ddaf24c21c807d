import { isDeepStrictEqual } from 'node:util'
import { z } from 'zod'
import type { ItemDocument, UnitInfo, UnitsInfo } from '../../documents'
import * as field from '../../fields'
import { unitsInfo } from '../../items/itemInput'
import { isOfLot, type Lot } from '../../../src/catalogue/lots'
import { roundFinely } from '../../../src/common/numbers/rounding'
import { isSerialised } from '../../../src/catalogue/stockedUnits'
import { refuse } from '../../refusal'
import type { CallContext } from '../../restCalls'
import { present } from '../../sales/openSale/saleLine'
import { uniqueDetails } from '../../sales/openSale/uniqueUnits'
import { checkNewUnits } from './numberedUnits'
import { directionOf, type OpenPurchase, type PurchaseLine } from './openPurchase'
import { checkLine, purchaseLine } from './purchaseLine'

/** What both a new line and an edited one may bring. */
export const lineFields = {
  unitId: field.optional(field.id),
  unitsInfo: field.optional(unitsInfo),
  batchId: field.optionalText.transform(text => text.trim()),
  expiry: field.orElse(field.dateText, ''),
  discount: field.orElse(field.money, 0),
  discountBy: field.orElse(z.enum(['percent', 'value']), 'percent')
}

export const addRequest = z.object({
  ...lineFields,
  item: field.id,
  /** 0: one unit, or as many as there are numbers. */
  quantity: field.orElse(field.quantity, 0),
  attributeInfo: field.orElse(field.byId(field.text), {}),
  skuName: field.optionalText,
  uniqueDetails: field.orElse(z.array(uniqueDetails), []),
  /** Of the line's unit, for a request without `unitsInfo`. */
  purchasePrice: field.optional(field.money),
  mrp: field.optional(field.money),
  sellingPrice: field.optional(field.money)
})

type AddRequest = z.output<typeof addRequest>

export async function addItem(purchase: OpenPurchase, request: AddRequest, context: CallContext): Promise<void> {
  const added = await requestedLine(request, context)
  checkLine(added)
  if (isSerialised(added)) await checkNewUnits(purchase, added, context)
  const quantity = added.quantity * directionOf(purchase)
  const line = purchase.lines.findLast(
    line => isSameGoods(line, added) && (!bringsPrice(request) || isSamePrice(line, added))
  )
  if (!line) return void purchase.lines.push({ ...added, quantity, line: ++purchase.lastLine })
  line.quantity = roundFinely(line.quantity + quantity)
  line.uniqueDetails.push(...added.uniqueDetails)
}

async function requestedLine(request: AddRequest, { maindb, settings }: CallContext): Promise<PurchaseLine> {
  const item = (await present<ItemDocument>(maindb, `item_${request.item}`)) ?? refuse('This item is not in the shop.')
  const { info } = item
  if (info.ItemType === 'Prepared') refuse(`${info.name} is prepared in the shop: it can't be bought.`)
  const isNumbered = isSerialised(info)
  const line = await purchaseLine(maindb, item, lotOf(item, request), isNumbered ? info.baseUnitId : request.unitId)
  return {
    ...line,
    skuName: line.hasVariants ? line.skuName || request.skuName : '',
    unitsInfo: request.unitsInfo ?? flatPrices(line, request, settings.salesConfig.pProfileId),
    quantity: request.quantity || (isNumbered && request.uniqueDetails.length) || 1,
    discount: request.discount,
    discountBy: request.discountBy,
    uniqueDetails: isNumbered ? request.uniqueDetails : []
  }
}

function lotOf({ info }: ItemDocument, { batchId, expiry, attributeInfo }: AddRequest): Lot {
  const attributes = info.hasVariants ? (info.attributes ?? []) : []
  if (attributes.some(id => !attributeInfo[id])) refuse(`Please choose the variant of ${info.name}.`)
  return { batchId, expiry, attributeInfo: Object.fromEntries(attributes.map(id => [id, attributeInfo[id]])) }
}

function flatPrices({ unitsInfo, unitId }: PurchaseLine, request: AddRequest, profileId: number): UnitsInfo {
  const known: UnitInfo | undefined = unitsInfo[unitId]
  if (!known) return unitsInfo
  const { purchasePrice = known.purchasePrice, mrp = known.mrp, sellingPrice } = request
  const typed = sellingPrice && { [profileId]: { ...known.pProfilesData[profileId], sellingPrice } }
  const pProfilesData = { ...known.pProfilesData, ...typed }
  return { ...unitsInfo, [unitId]: { ...known, purchasePrice, mrp, pProfilesData } }
}

const bringsPrice = ({ unitsInfo, purchasePrice }: AddRequest) => unitsInfo !== undefined || purchasePrice !== undefined

const isSameGoods = (line: PurchaseLine, added: PurchaseLine) =>
  line.item_id === added.item_id && line.unitId === added.unitId && isOfLot(line, added)

function isSamePrice(line: PurchaseLine, added: PurchaseLine): boolean {
  const prices = ({ unitsInfo, unitId }: PurchaseLine) => {
    const { factor, purchasePrice, mrp, pProfilesData } = unitsInfo[unitId]
    return [factor, purchasePrice, mrp, Object.values(pProfilesData).map(({ sellingPrice }) => sellingPrice)]
  }
  return isDeepStrictEqual(prices(line), prices(added))
}

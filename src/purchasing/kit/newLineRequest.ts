/** What the variant form and the units form send. */
import { isSerialised } from '../../catalogue/stockedUnits'
import type { Id, UnitEntries, VariantEntry } from '../../items/editor/records'
import type { ItemRequest } from '../receivingsServerApis'
import type { NewLineHost } from './recevingCommonCntrlSvcExt'

/** The chosen one, else that of the quantity typed last, else the first: it must have a row. */
export function purchaseUnitOf({ ItemStruct: { unitId }, itemUnits }: NewLineHost): Id {
  const rows = itemUnits.filter(({ unit }) => unit)
  const row = rows.find(({ unit }) => unit === unitId) ?? rows.find(({ isCounted }) => isCounted) ?? rows[0]
  return row?.unit ?? ''
}

/** Throws what is missing, in words. */
export function newLineRequest(screen: NewLineHost, values: VariantEntry, known: UnitEntries): ItemRequest {
  const item = screen.ItemStruct
  checkForm(screen, values)
  const unitId = purchaseUnitOf(screen)
  const typed = screen.formUnitsInfo({ ...item })
  const { batchId, expiry, uniqueDetails = [] } = values
  const quantity = isSerialised(item) ? uniqueDetails.length : typed[unitId]?.quantity || values.quantity
  if (!quantity) throw 'Please fill quantity'
  const request = {
    ...item,
    ...{ batchId, expiry, quantity, unitId },
    ...(item.hasVariants && variantOf(screen, values)),
    ...(isSerialised(item) && { uniqueDetails }),
    item: item.item_id ?? '',
    unitsInfo: { ...known, ...withKnownProfiles(typed, { ...item.unitsInfo, ...known }) }
  }
  return request
}

/** The store server takes the line's units as they come, and the form has the price of one profile. */
const withKnownProfiles = (typed: UnitEntries, known: UnitEntries): UnitEntries =>
  Object.fromEntries(
    Object.entries(typed).map(([id, unit]) => [
      id,
      { ...unit, pProfilesData: { ...known[id]?.pProfilesData, ...unit.pProfilesData } }
    ])
  )

function checkForm({ addedAttributes, ItemStruct: item, itemUnits }: NewLineHost, values: VariantEntry): void {
  if (item.hasVariants && addedAttributes.some(({ name }) => !values.attrOpt?.[name]))
    throw 'Please enter the all values of variant'
  if (!item.multipleUnits) return
  if (item.hasExpiryDate && !values.expiry) throw 'Please enter the expiry date'
  if (!itemUnits.some(({ refUnitId, unit }) => unit === item.baseUnitId || refUnitId === item.baseUnitId))
    throw 'There is No relation between adde units and base unit'
}

function variantOf({ addedAttributes, getAttributeValueName }: NewLineHost, { attrOpt = {} }: VariantEntry) {
  const picks = addedAttributes
    .toSorted((one, other) => one.id - other.id)
    .map(({ id, name }) => [id, attrOpt[name]] as const)
  return {
    attributeInfo: Object.fromEntries(picks),
    skuName: picks.map(([id, valueId]) => getAttributeValueName(id, valueId)).join('/')
  }
}

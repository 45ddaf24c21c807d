/** From the unit rows of a form to the unit entries of an item, and what follows from a factor. */
import { roundFinely } from '../../common/numbers/rounding'
import type { ProfilePrice } from '../../catalogue/itemDocuments'
import type { AppState } from '../../core/appState'
import type { ItemForm, UnitEntries, UnitEntry, UnitRow } from './records'

interface Pricing {
  defaultProfileId: number | undefined
  /** A purchase that names no selling price leaves the stored ones alone. */
  isPurchase?: boolean
}

export function unitEntriesOf(rows: readonly UnitRow[], item: ItemForm, pricing: Pricing): UnitEntries {
  const entries: UnitEntries = {}
  for (const row of rows.filter(({ unit }) => unit)) {
    const { factor, purchasePrice = 0, mrp = 0, quantity } = row
    const pProfilesData = profilePricesOf(row, item, pricing)
    const typed = { refUnitId: Number(row.refUnitId), factor, purchasePrice, mrp, quantity, pProfilesData }
    Object.assign(entries, item.multipleUnits ? { [row.unit]: typed } : boughtAndSold(Number(row.unit), typed))
  }
  return entries
}

function profilePricesOf(row: UnitRow, item: ItemForm, pricing: Pricing): UnitEntry['pProfilesData'] {
  // The form asks for it only where there is one stock.
  const discountOfStock = item.hasVariants ? '' : item.initialStock?.discountId
  const fallback = pricing.isPurchase ? [] : [{ salesPrice: item.sellingPrice, discountId: discountOfStock }]
  const typed: UnitRow['pProfilesData'] = row.pProfilesData.length ? row.pProfilesData : fallback
  return Object.fromEntries(
    typed.map(({ profileId, salesPrice, discountId }): [string, ProfilePrice] => [
      String(profileId || pricing.defaultProfileId),
      { sellingPrice: (!item.bOTG && salesPrice) || 0, discountId: discountId || '' }
    ])
  )
}

/** The one row of a simple item: its purchase price is typed for the purchase unit, the others for the selling unit. */
function boughtAndSold(purchaseUnitId: number, typed: UnitEntry): UnitEntries {
  const { refUnitId, factor, purchasePrice, mrp, quantity, pProfilesData } = typed
  if (purchaseUnitId === refUnitId) return { [refUnitId]: { ...typed, factor: 1 } }
  const multiplied = Object.entries(pProfilesData).map(
    ([id, price]) => [id, { ...price, sellingPrice: price.sellingPrice * factor }] as const
  )
  return {
    [purchaseUnitId]: { ...typed, mrp: mrp * factor, pProfilesData: Object.fromEntries(multiplied) },
    [refUnitId]: { ...typed, factor: 1, purchasePrice: purchasePrice / factor, quantity: quantity && quantity * factor }
  }
}

/** What was typed for one unit of a simple item carries to the other, as when the item was made. */
export function carryToOtherUnit(item: ItemForm, opened: ItemForm): void {
  const {
    defaultPurchaseUnitId: boughtIn = '',
    defaultSellingUnitId: soldIn = '',
    multipleUnits,
    unitsInfo = {}
  } = item
  const [bought, sold] = [unitsInfo[boughtIn], unitsInfo[soldIn]]
  const [boughtBefore, soldBefore] = [opened.unitsInfo?.[boughtIn], opened.unitsInfo?.[soldIn]]
  if (multipleUnits || !boughtBefore || !soldBefore || bought === sold) return
  const hasNewFactor = bought.factor !== boughtBefore.factor
  for (const name of ['purchasePrice', 'mrp'] as const)
    if (hasNewFactor || bought[name] !== boughtBefore[name]) sold[name] = bought[name] / bought.factor
  for (const [id, { sellingPrice }] of Object.entries(sold.pProfilesData)) {
    const price = bought.pProfilesData[id]
    if (price && (hasNewFactor || sellingPrice !== soldBefore.pProfilesData[id]?.sellingPrice))
      price.sellingPrice = sellingPrice * bought.factor
  }
}

type Prices = Pick<UnitRow, 'purchasePrice' | 'mrp'>

/** Prices go from one unit to another; one of `to` is `size` of `from`. */
export interface Carry<Unit> {
  from: Unit
  to: Unit
  size: number
}

/** The first unit of a list sets the prices of its reference unit; every later one takes them from there. */
export function carryOf<Unit extends { factor: number }>(
  unit: Unit | undefined,
  reference: Unit | undefined,
  position: number
): Carry<Unit> | undefined {
  if (!unit?.factor || !reference) return undefined
  if (unit === reference) return { from: unit, to: unit, size: 1 }
  return position === 0
    ? { from: unit, to: reference, size: 1 / unit.factor }
    : { from: reference, to: unit, size: unit.factor }
}

export function unitComputer(appState: AppState) {
  const settings = () => appState.ConfigurationsData?.itemSettings ?? {}

  function carryPrices({ from, to, size }: Carry<Prices>): void {
    if (settings().bAutoComputePP) to.purchasePrice = roundFinely((from.purchasePrice ?? 0) * size)
    if (settings().bAutoComputeMRP) to.mrp = roundFinely((from.mrp ?? 0) * size)
  }

  /** Of every profile that both rows have, or of the one named. */
  function computeProfilePrice({ from, to, size }: Carry<UnitRow>, profileId?: number): void {
    for (const entry of to.pProfilesData.filter(one => !profileId || one.profileId === profileId)) {
      const source = from.pProfilesData.findLast(one => (one.profileId || '') === (entry.profileId || ''))
      if (source) entry.salesPrice = roundFinely((source.salesPrice ?? 0) * size)
    }
  }

  function computeProfilePriceEdit({ from, to, size }: Carry<UnitEntry>): void {
    for (const [id, price] of Object.entries(to.pProfilesData))
      if (id in from.pProfilesData) price.sellingPrice = roundFinely((from.pProfilesData[id].sellingPrice ?? 0) * size)
  }

  return {
    computeProfilePrice,
    followRows(carry: Carry<UnitRow>): void {
      carryPrices(carry)
      if (settings().bAutoComputeSP) computeProfilePrice(carry)
    },
    followEntries(carry: Carry<UnitEntry>): void {
      carryPrices(carry)
      if (settings().bAutoComputeSP) computeProfilePriceEdit(carry)
    }
  }
}

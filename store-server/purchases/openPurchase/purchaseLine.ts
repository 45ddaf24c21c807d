import { latestBatch, unitsOfLot, type Lot } from '../../../src/catalogue/lots'
import type { ItemDocument, SlabDocument, UnitsInfo } from '../../documents'
import { refuse } from '../../refusal'
import { itemTaxes, present, type Documents } from '../../sales/openSale/saleLine'
import type { PurchaseLine } from './openPurchase'

/** None of the item yet, at the prices known for this lot; its line number is still to be given. */
export async function purchaseLine(
  documents: Documents,
  item: ItemDocument,
  lot: Lot,
  unitId = item.info.defaultPurchaseUnitId || item.info.baseUnitId
): Promise<PurchaseLine> {
  const { info } = item
  const knownUnits = unitsOfLot(item, lot)
  const [taxes, slab, unit] = await Promise.all([
    itemTaxes(documents, info.purchaseTaxes),
    present<SlabDocument>(documents, `slab_${info.purchaseSlab}`),
    unitName(documents, unitId)
  ])
  return {
    line: 0,
    item_id: item.item_id,
    name: info.name,
    hsn: info.hsn ?? '',
    description: info.description ?? '',
    ...lot,
    skuName: latestBatch(item, lot)?.skuName ?? '',
    stockKey: '',
    quantity: 0,
    unitId,
    unit,
    baseUnitId: info.baseUnitId,
    // A variant may not have come in this unit yet.
    unitsInfo: knownUnits[unitId] ? knownUnits : { ...info.unitsInfo, ...knownUnits },
    knownUnits,
    discount: 0,
    discountBy: 'percent',
    taxes,
    ...(slab && { slab: { taxName: slab.taxName, rates: slab.rates } }),
    bPPTaxInclusive: Boolean(info.bPPTaxInclusive),
    multipleUnits: Boolean(info.multipleUnits),
    hasBatchNumber: Boolean(info.hasBatchNumber),
    hasExpiryDate: Boolean(info.hasExpiryDate),
    hasVariants: Boolean(info.hasVariants),
    is_serialized: Boolean(info.is_serialized),
    imeiCount: info.imeiCount ?? 0,
    uniqueDetails: []
  }
}

export const unitName = async (documents: Documents, unitId: number): Promise<string> =>
  (await present(documents, `unit_${unitId}`))?.name ?? ''

export function checkLine({ name, unitId, baseUnitId, unitsInfo, discount, discountBy }: PurchaseLine): void {
  if (!unitsInfo[unitId]) refuse(`${name} is not bought in this unit.`)
  if (!Object.keys(unitsInfo).every(id => leadsTo(baseUnitId, Number(id), unitsInfo)))
    refuse(`A unit of ${name} has no relation to its base unit.`)
  if (discount > (discountBy === 'percent' ? 100 : unitsInfo[unitId].purchasePrice))
    refuse("The discount can't be more than the price.")
}

function leadsTo(baseUnitId: number, unitId: number, unitsInfo: UnitsInfo): boolean {
  const passed = new Set<number>()
  let id = unitId
  for (; id !== baseUnitId && unitsInfo[id] && !passed.has(id); id = unitsInfo[id].refUnitId) passed.add(id)
  return id === baseUnitId && id in unitsInfo
}

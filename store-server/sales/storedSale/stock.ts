import type { InventoryDocument, StockEntry, UniqueDetails, UnitsInfo } from '../../documents'
import { refuse } from '../../refusal'
import { roundTo } from '../arithmetic/rounding'
import { isSoldByUnit, type SaleLine } from '../openSale/openSale'
import { isSameUnit, uniqueNumbers } from '../openSale/uniqueUnits'

/** Finer than any scale; without rounding, stock would collect the noise of binary fractions. */
const roundStock = roundTo(6)

/** Units refer to one another; by mistake also in a circle. */
const MOST_REFERENCES = 100

/** How many base units one of the unit holds. */
function baseUnitsIn(unitId: number, { baseUnitId, unitsInfo }: { baseUnitId: number; unitsInfo: UnitsInfo }): number {
  let factor = 1
  for (let id = unitId, steps = 0; id !== baseUnitId && unitsInfo[id] && steps < MOST_REFERENCES; steps++) {
    factor *= unitsInfo[id].factor
    id = unitsInfo[id].refUnitId
  }
  return factor
}

export const inBaseUnits = (line: SaleLine) => roundStock(line.quantity * baseUnitsIn(line.unitId, line))

export interface Booking {
  /** The sale's document id. */
  saleId: string
  /** Reports know a sale's movement by the invoice prefix that it begins with. */
  invoice: string
  time: number
  user: string
}

/** Takes a line's goods out of the stock of its item. Changes the document. */
export function takeFromStock(
  inventory: InventoryDocument,
  line: SaleLine,
  { saleId, invoice, time, user }: Booking
): void {
  const quantity = -inBaseUnits(line)
  changeStock(inventory, line.stockKey, quantity)
  if (isSoldByUnit(line)) sellUnit(inventory.stock[line.stockKey], line)
  inventory.transactions[movementKey(saleId, line.line)] = {
    trans_date: time,
    trans_user: user,
    trans_comment: invoice,
    trans_stockKey: line.stockKey,
    trans_batchId: line.batchId,
    trans_skuName: line.skuName,
    trans_inventory: quantity
  }
}

/** Undoes `takeFromStock`, as if the line had never been sold. */
export function putBackInStock(inventory: InventoryDocument, line: SaleLine, saleId: string): void {
  const key = movementKey(saleId, line.line)
  const movement = inventory.transactions[key]
  if (!movement) return
  changeStock(inventory, line.stockKey, -movement.trans_inventory)
  if (isSoldByUnit(line)) takeBackUnit(inventory.stock[line.stockKey], line)
  delete inventory.transactions[key]
}

const isAvailable = (unit: { itemAvailable: boolean; sold?: boolean }) => unit.itemAvailable && !unit.sold

export const availableUnits = ({ uniqueDetails = {} }: StockEntry): UniqueDetails[] =>
  Object.values(uniqueDetails)
    .filter(isAvailable)
    .map(unit => unit.info)

const movementKey = (saleId: string, line: number) => `${saleId}_${line}`

function changeStock(inventory: InventoryDocument, stockKey: string, change: number): void {
  const entry = (inventory.stock[stockKey] ??= { quantity: 0 })
  entry.quantity = roundStock(entry.quantity + change)
  inventory.quantity = roundStock(inventory.quantity + change)
}

function sellUnit({ uniqueDetails = {} }: StockEntry, line: SaleLine): void {
  const unit = Object.values(uniqueDetails).find(unit => isAvailable(unit) && isSameUnit(unit.info, line))
  if (!unit) refuse(`${line.name} ${uniqueNumbers(line).join(', ')} is not in stock any more.`)
  Object.assign(unit, { itemAvailable: false, sold: true })
}

function takeBackUnit({ uniqueDetails = {} }: StockEntry, line: SaleLine): void {
  const unit = Object.values(uniqueDetails).find(unit => unit.sold && isSameUnit(unit.info, line))
  if (unit) Object.assign(unit, { itemAvailable: true, sold: false })
}

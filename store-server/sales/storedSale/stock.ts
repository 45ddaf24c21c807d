import type { InventoryDocument, StockEntry } from '../../documents'
import { isSerialised } from '../../../src/catalogue/stockedUnits'
import { bookMovement, inBaseUnits, takeUnits, undoBilled } from '../../items/stock'
import type { SaleLine } from '../openSale/openSale'
import { isSameUnit } from '../openSale/uniqueUnits'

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
  const key = movementKey(saleId, line.line)
  bookMovement(inventory, line, { key, quantity: -inBaseUnits(line), time, user, comment: invoice })
  if (isSerialised(line)) takeUnits(inventory.stock[line.stockKey], [line], line.name, true)
}

/** Undoes `takeFromStock`, as if the line had never been sold. */
export function putBackInStock(inventory: InventoryDocument, line: SaleLine, saleId: string): void {
  const { stockKey } = line
  const isUndone = undoBilled(inventory, movementKey(saleId, line.line), { stockKey, quantity: -inBaseUnits(line) })
  if (isUndone && isSerialised(line)) takeBackUnit(inventory.stock[stockKey], line)
}

const movementKey = (saleId: string, line: number | string) => `${saleId}_${line}`

function takeBackUnit({ uniqueDetails = {} }: StockEntry, line: SaleLine): void {
  const unit = Object.values(uniqueDetails).find(unit => unit.sold && isSameUnit(unit.info, line))
  if (unit) Object.assign(unit, { itemAvailable: true, sold: false })
}

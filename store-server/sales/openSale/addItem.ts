import type { InventoryDocument } from '../../documents'
import { refuse } from '../../refusal'
import type { CallContext } from '../../restCalls'
import { availableUnits, inBaseUnits } from '../storedSale/stock'
import { addToCart, editLine, type PriceChange } from './cart'
import { isSoldByUnit, type OpenSale, type SaleLine } from './openSale'
import { asNumber, asText } from '../../input'
import { saleLine } from './saleLine'
import { checkUnit, uniqueDetailsFrom } from './uniqueUnits'

interface PriceRequest {
  price?: unknown
  discount?: unknown
  discountBy?: unknown
}

export interface AddRequest extends PriceRequest {
  item?: unknown
  stockKey?: unknown
  unitId?: unknown
  uniqueDetails?: unknown
}

/** Gives a warning when stock runs low. */
export async function addItem(
  sale: OpenSale,
  request: AddRequest,
  { maindb, settings }: CallContext
): Promise<string | undefined> {
  const item_id = asNumber(request.item) ?? refuse('Please choose an item.')
  const inventory = await maindb.get<InventoryDocument>(`inventory_${item_id}`)
  if (!inventory || inventory.deleted) refuse('This item is not in the shop any more.')
  const added = await saleLine(maindb, settings, {
    item_id,
    stockKey: asText(request.stockKey),
    unitId: asNumber(request.unitId)
  })
  if (isSoldByUnit(added)) {
    if (sale.mode === 'return')
      refuse(`${added.name} has a serial or IMEI number. Please take it back against its sale.`)
    Object.assign(added, uniqueDetailsFrom(request.uniqueDetails))
    checkUnit(sale, added.name, added, availableUnits(inventory.stock[added.stockKey] ?? { quantity: 0 }))
  }
  return stockWarning(sale, addToCart(sale, added, priceChange(request)), inventory)
}

export async function editItem(
  sale: OpenSale,
  request: PriceRequest & { line?: unknown; quantity?: unknown },
  { maindb }: CallContext
): Promise<string | undefined> {
  const quantity = request.quantity === undefined ? {} : { quantity: asNumber(request.quantity) ?? 0 }
  const line = editLine(sale, Number(request.line), { ...priceChange(request), ...quantity })
  const inventory = await maindb.get<InventoryDocument>(`inventory_${line.item_id}`)
  return inventory && stockWarning(sale, line, inventory)
}

function priceChange({ price, discount, discountBy }: PriceRequest): PriceChange {
  const change = {
    price: asNumber(price),
    discount: asNumber(discount),
    discountBy: discountBy === 'value' || discountBy === 'percent' ? discountBy : undefined
  }
  return Object.fromEntries(Object.entries(change).filter(([, value]) => value !== undefined))
}

/** Goods of a stored sale have left the stock already, and returned ones come back. */
function stockWarning(
  sale: OpenSale,
  { item_id, reorderLevel }: SaleLine,
  { quantity }: InventoryDocument
): string | undefined {
  if (sale.edited || sale.mode === 'return') return undefined
  const sold = sale.lines.filter(line => line.item_id === item_id).reduce((total, line) => total + inBaseUnits(line), 0)
  if (quantity - sold < 0) return 'Stock Is Less Than Zero. Do you want to proceed?'
  if (quantity - sold < reorderLevel) return 'Stock Is Less Than Reorder Level. Do you want to proceed?'
  return undefined
}

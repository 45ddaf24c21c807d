import { z } from 'zod'
import { roundFinely } from '../../../src/common/numbers/rounding'
import type { InventoryDocument } from '../../documents'
import * as field from '../../fields'
import { refuse } from '../../refusal'
import { inBaseUnits } from '../../items/stock'
import type { CallContext } from '../../restCalls'
import { availableUnits, isSerialised } from '../../../src/catalogue/stockedUnits'
import { addToCart, editLine, type PriceChange } from './cart'
import { isMadeToOrder, type OpenSale, type SaleLine } from './openSale'
import { saleLine } from './saleLine'
import { checkUnit, uniqueDetails } from './uniqueUnits'

/** What is absent stays as the item or the line has it. */
const priceRequest = z.object({
  price: field.optional(field.signedMoney),
  discount: field.optional(field.signedMoney),
  discountBy: field.optional(z.enum(['percent', 'value']))
})

export const addRequest = priceRequest.extend({
  item: field.id,
  stockKey: field.optional(field.key),
  unitId: field.optional(field.id),
  uniqueDetails: field.optional(uniqueDetails)
})

export const editRequest = priceRequest.extend({ line: field.id, quantity: field.orBlank(field.signedQuantity) })

/** Gives a warning when stock runs low. */
export async function addItem(
  sale: OpenSale,
  request: z.output<typeof addRequest>,
  { maindb, settings, shop }: CallContext
): Promise<string | undefined> {
  const { item: item_id, stockKey, unitId } = request
  const inventory = await maindb.get<InventoryDocument>(`inventory_${item_id}`)
  if (!inventory || inventory.deleted) refuse('This item is not in the shop any more.')
  const { pProfileId = settings.salesConfig.pProfileId } = sale
  const added = await saleLine(maindb, settings, { item_id, stockKey, unitId, pProfileId })
  if (isSerialised(added)) {
    if (sale.mode === 'return')
      refuse(`${added.name} has a serial or IMEI number. Please take it back against its sale.`)
    Object.assign(added, request.uniqueDetails)
    checkUnit(sale, added.name, added, availableUnits(inventory.stock[added.stockKey] ?? { quantity: 0 }))
  }
  const line = addToCart(sale, added, priceChange(request))
  sale.pProfileId = pProfileId
  return isMadeToOrder(line, shop) ? undefined : stockWarning(sale, line, inventory)
}

export async function editItem(
  sale: OpenSale,
  request: z.output<typeof editRequest>,
  { maindb, shop }: CallContext
): Promise<string | undefined> {
  const quantity = request.quantity === undefined ? {} : { quantity: roundFinely(request.quantity || 0) }
  const line = editLine(sale, request.line, { ...priceChange(request), ...quantity })
  const inventory = await maindb.get<InventoryDocument>(`inventory_${line.item_id}`)
  return !inventory || isMadeToOrder(line, shop) ? undefined : stockWarning(sale, line, inventory)
}

function priceChange({ price, discount, discountBy }: z.output<typeof priceRequest>): PriceChange {
  const change = { price, discount, discountBy }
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

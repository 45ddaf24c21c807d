/** What the documents of one item say about its stock, in base units. */
import { roundFinely, sum } from '../../common/numbers/rounding'
import type { StockMovement } from '../../catalogue/itemDocuments'
import type { SettingsDocument } from '../../settings/settingsDocument'
import type { StockedItem } from './stockedItems'

/** Finer than any scale; sums of weights would show the noise of binary fractions. */
export const sumOfQuantities = (quantities: number[]) => sum(quantities, roundFinely)

/** Batches that were oversold take nothing off the others. */
export const inStock = (batches: { quantity: number }[]) =>
  sumOfQuantities(batches.map(({ quantity }) => Math.max(quantity, 0)))

export function isLow(quantity: number, reorderLevel?: number | string): boolean {
  return quantity <= Number.parseFloat(String(reorderLevel))
}

export type SoldQuantity = (inventory: StockedItem['inventory'], stockKey?: string) => number

/** Movements of sales and their returns are known by the invoice number that their comment begins with. */
export function soldQuantities({
  invoiceDefaultCheckpoint,
  invoiceCheckpointValue = []
}: SettingsDocument = {}): SoldQuantity {
  const prefixes = [invoiceDefaultCheckpoint, ...invoiceCheckpointValue]
    .flatMap(checkpoint => [checkpoint?.prefix, checkpoint?.sReturnPrefix])
    .filter(prefix => prefix !== undefined)
  const isOfSale = ({ trans_comment }: StockMovement) =>
    prefixes.some(prefix => (prefix ? trans_comment?.startsWith(prefix) : /^\d/.test(trans_comment)))

  return ({ transactions = {} }, stockKey) =>
    sumOfQuantities(
      Object.values(transactions)
        .filter(movement => (stockKey === undefined || movement.trans_stockKey === stockKey) && isOfSale(movement))
        .map(({ trans_inventory }) => -trans_inventory)
    )
}

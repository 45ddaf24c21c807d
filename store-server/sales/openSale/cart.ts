import { roundFinely } from '../../../src/common/numbers/rounding'
import { isSerialised } from '../../../src/catalogue/stockedUnits'
import { refuse } from '../../refusal'
import type { OpenSale, SaleLine, SaleMode } from './openSale'

/** What the cashier said about the price; absent: as the item has it. */
export type PriceChange = Partial<Pick<SaleLine, 'price' | 'discount' | 'discountBy'>>

/** One more of an item: on the line that already sells it at this price, or on a new one. */
export function addToCart(sale: OpenSale, added: SaleLine, change: PriceChange): SaleLine {
  const one = sale.mode === 'return' ? -1 : 1
  const line = isSerialised(added)
    ? undefined
    : sale.lines.findLast(line => isSameGoods(line, added) && isSamePrice(line, change))
  if (line) {
    line.quantity = roundFinely(line.quantity + one)
    return line
  }
  const newLine = { ...added, ...change, quantity: one, line: ++sale.lastLine }
  checkPrice(newLine)
  sale.lines.push(newLine)
  return newLine
}

const isSameGoods = (line: SaleLine, other: SaleLine) =>
  line.item_id === other.item_id && line.stockKey === other.stockKey && line.unitId === other.unitId

const isSamePrice = (line: SaleLine, change: PriceChange) =>
  Object.entries(change).every(([field, value]) => line[field as keyof PriceChange] === value)

/** Takes one piece off the line that was added last. When the last piece goes, the line goes too. */
export function takeOne(sale: OpenSale, item_id: number, stockKey?: string): void {
  const line = sale.lines.findLast(line => line.item_id === item_id && (!stockKey || line.stockKey === stockKey))
  if (!line) refuse('This item is not in the cart any more.')
  if (Math.abs(line.quantity) <= 1) deleteLine(sale, line.line)
  else line.quantity = roundFinely(line.quantity - Math.sign(line.quantity))
}

export function deleteLine(sale: OpenSale, number: number): void {
  findLine(sale, number)
  sale.lines = sale.lines.filter(line => line.line !== number)
  beginAnewIfEmptied(sale)
}

/**
 * Whoever takes the last line off serves the next customer with the same cart. What no screen shows without a line
 * must not reach that customer; the customer of the sale is in sight, and stays.
 */
export function beginAnewIfEmptied(sale: OpenSale): void {
  const { delivery, edited, lines, loaded, payments } = sale
  if (lines.length || payments.length || delivery || edited || loaded) return
  Object.assign(sale, {
    bLocalTax: true,
    billDiscount: undefined,
    dispatch: undefined,
    pProfileId: undefined,
    printAfterSale: undefined
  })
}

export function editLine(sale: OpenSale, number: number, change: PriceChange & { quantity?: number }): SaleLine {
  const line = findLine(sale, number)
  const edited = { ...line, ...change }
  checkPrice(edited)
  checkQuantity(edited, sale.mode)
  return Object.assign(line, edited)
}

export function findLine(sale: OpenSale, number: number): SaleLine {
  return sale.lines.find(line => line.line === number) ?? refuse('This line is not in the cart any more.')
}

export function changeMode(sale: OpenSale, mode: SaleMode): void {
  if (mode === sale.mode) return
  if (sale.lines.some(isSerialised)) refuse('The cart holds an item with a serial or IMEI number. Take it out first.')
  if (sale.payments.length) refuse('Money has been taken for this cart. Take the payments off first.')
  sale.mode = mode
  for (const line of sale.lines) line.quantity = -line.quantity
}

function checkPrice({ price, discount, discountBy }: SaleLine): void {
  if (price < 0) refuse("The price can't be below 0.")
  if (discount < 0) refuse("The discount can't be below 0.")
  if (discount > (discountBy === 'percent' ? 100 : price)) refuse("The discount can't be more than the price.")
}

function checkQuantity(line: SaleLine, mode: SaleMode): void {
  const quantity = mode === 'return' ? -line.quantity : line.quantity
  if (quantity <= 0) refuse('Please enter a quantity. To take the item out of the cart, delete its line.')
  if (isSerialised(line) && quantity !== 1)
    refuse(`${line.name} has a serial or IMEI number: each one needs a line of its own.`)
}

/** Goods of a stored sale or purchase come back. */
import { isDeepStrictEqual } from 'node:util'
import { entriesOf } from '../../../src/transactions/documents/fieldKinds'
import { getDocItemsAfterReturns } from '../../../src/return-lookup/subtractReturn'
import { lineQuantities } from '../../../src/return-lookup/lineQuantities'
import type { AnyLine, EarlierReturn, FoundRecord } from '../../../src/return-lookup/foundRecords'
import { billDecimals } from '../../../src/transactions/money/billDecimals'
import { returnTotals } from '../../../src/returns/kit/returnTotals'
import { billId, clientOf, readBill, SIDES, storedBill } from '../clientView'
import type { Dice } from '../dice'
import { UNIT_NAMES } from '../firstData'
import { exact, ONE, sum, ZERO, type Fraction } from '../fractions'
import type { Bill, Kind, Line } from '../model'
import { checkStored } from '../rules/storedBill'
import type { Shop } from '../shop'
import { bookGoods } from './carts'
import { someBill, someQuantity, type Step } from './step'

/** What comes back of a line. */
interface Part {
  /**
   * The model's own line, not a copy: `bookReturn` raises its `returned`, and the next return of
   * the bill reckons from that.
   */
  line: Line
  /** In base units. */
  quantity: Fraction
  serials: string[]
  worth: Fraction
}

export const giveBack: Step = async (shop, dice, who) => {
  const kind = dice.pick(['sale', 'sale', 'purchase'] as const)
  const [bill, side] = [someBill(shop, dice, kind), SIDES[kind]]
  if (!bill) return false
  const { found, lines } = findBill(shop, bill)
  const isAll = dice.odds(0.3)
  // Lines that earlier returns have used up are left out. The clone is needed because `takePart`
  // writes units, prices and quantities into what it is given.
  const chosen = structuredClone(lines.filter(line => line.quantity_purchased > 0 && (isAll || dice.odds(0.6))))
  if (!chosen.length) return false
  // Comes before `returnTotals`, which has to see the quantities and units that `takePart` writes
  // into `chosen`.
  const parts = chosen.map(shown => takePart(shop, dice, bill, shown, isAll))
  const { taxes, total: refund } = returnTotals(clientOf(shop), found, chosen)
  const total = exact(refund)
  // At most the open debt is credited and the rest is paid in cash: with a debt of 30 and a total
  // of 100, that is 30 and 70. With `ZERO` the debt stays as it is.
  const credit = dice.odds(0.2) ? ZERO : bill.debt.isBelow(total) ? bill.debt : total

  const items = chosen.map(({ quantity_purchased, ...line }) => ({ ...line, quantity: quantity_purchased }))
  const goods = items.map(({ quantity, unit, line }) => `${quantity} ${unit} of line ${line}`).join(', ')
  shop.tell(`${who.name} returns of ${kind} ${bill.id} ${goods} for ${total}`)
  const cash = total.minus(credit)
  const change = dice.odds(0.3) ? dice.upTo(500) : 0
  // `change` goes on top of the cash, so the payments may add up to more than the total: 70 with a
  // change of 20 is sent as 90. The model books only the credit.
  const payments = Object.entries({ [side.credit]: credit, Cash: cash.isZero() ? cash : cash.plus(change) })
    .filter(([, amount]) => !amount.isZero())
    .map(([payment_type, amount]) => ({ payment_type, payment_amount: amount.toNumber() }))
  const input = { parentId: bill.id, items, comment: 'Why', total: total.toNumber(), payments }
  const answer = await shop.ask<{ id: number }>(
    who,
    'POST',
    `${side.module}/completeReturn`,
    input,
    fairRefusal(shop, kind, parts)
  )
  if (!answer) return

  const returnId = `${side.returnType}_${answer.id}`
  shop.expectChanges(`${returnId}\\.`, `${billId(bill)}\\.mods`)
  // This and the new entry in `refunds` must both precede `checkRefund`, which takes the last
  // refund for this one and reads `returned` to see whether all goods are back.
  bookReturn(shop, bill, parts)
  Object.assign(bill, { debt: bill.debt.minus(credit), refunds: [...bill.refunds, total], isSettled: true })
  checkRefund(shop, bill, parts)
  // The last of several returns makes up for the rounding of the others, and of the bill.
  const roundings = bill.refunds.length - (bill.isWhole || !bill.coin.isNear(shop.coin()) ? 0 : 1)
  // For a third return in coins of 0.01 the slack is 0.02. If the bill is whole, all three
  // roundings count and it is 3; they all count as well when the coin has changed since the bill.
  const slack = coarsestCoin(shop, bill).times(roundings)
  const booked = await checkStored(shop, returnId, kind, total, slack)
  const shown = [taxes, ...chosen.map(line => line.computations!.totalWithTax)]
  const stored = [booked.header.taxes, ...booked.lines.map(line => line.total)]
  const isSame = isDeepStrictEqual(shown, stored)
  shop.check(
    isSame,
    'the slip of a return has what is stored',
    `${JSON.stringify(shown)}, not ${JSON.stringify(stored)}`
  )
}

/** As the return screen finds it: with what earlier returns have left. */
function findBill(shop: Shop, bill: Bill): { found: FoundRecord; lines: AnyLine[] } {
  const client = clientOf(shop)
  const { record, lines, returns } = storedBill(shop, bill)
  const decimals = billDecimals(record, shop.digits())
  const earlier = returns.map(id => readBill(shop.docs[`${SIDES[bill.kind].returnType}_${id}`], bill.kind))
  // Called for what it does to `lines`: the result is dropped, and each earlier return takes its
  // share off the same array.
  for (const one of earlier) getDocItemsAfterReturns(lines, one.lines, lineQuantities(client))
  const found = record as FoundRecord
  Object.assign(found, { decimals, earlierReturns: earlier.map(({ record }) => record as EarlierReturn) })
  found.cart = returnTotals(client, found, lines)
  return { found, lines }
}

/** Types how much of the line comes back, maybe in another unit. */
function takePart(shop: Shop, dice: Dice, bill: Bill, shown: AnyLine, isAll: boolean): Part {
  const { factorOf, inBaseUnits, setBaseUnits } = lineQuantities(clientOf(shop))
  const index = bill.cart.lines.findIndex(({ no }) => no === shown.line)
  const line = bill.cart.lines[index]
  const whole = line.quantity.times(line.factor)
  const left = whole.minus(line.returned)
  const offered = inBaseUnits(shown)
  shop.insist(left.isNear(offered, 1e-6), 'the client offers what is left to return', `${offered}, not ${left}`)
  if (!isAll && !line.serials.length) {
    const before = factorOf(shown)
    const unitId = dice.pick(Object.keys(shown.unitsInfo))
    Object.assign(shown, { unitId, unit: UNIT_NAMES[Number(unitId)] })
    // The prices are per unit, so they follow the new factor: 120 for a box of 12 becomes 120 * 1
    // / 12 = 10 for a piece. `before` had to be read while the old unit was still set.
    for (const name of ['sellingPrice', 'purchasePrice', 'mrp'] as const)
      if (shown[name]) shown[name] = (shown[name] * factorOf(shown)) / before
    // Capped in base units at what is left: 3 boxes of 12 are 36, but with 19 left only 19 come
    // back.
    setBaseUnits(shown, Math.min(left.toNumber(), someQuantity(dice, Number(unitId)) * factorOf(shown)))
  }
  const quantity = exact(inBaseUnits(shown))
  const serials = bill.kind === 'sale' ? line.serials : numbersOf(shown)
  // A proportional share: if a line of 24 base units is worth 240, then 6 of them are worth 60.
  return { line, quantity, serials, worth: bill.worth[index].times(quantity).over(whole) }
}

const numbersOf = ({ uniqueDetails }: AnyLine): string[] => entriesOf(uniqueDetails).map(unit => unit.serialnumber!)

function fairRefusal(shop: Shop, kind: Kind, parts: Part[]): RegExp | undefined {
  // Bought goods may have been sold or written off since, so this refusal is allowed for every
  // purchase, whatever the model thinks is in stock.
  if (kind === 'purchase') return /not in stock any more/
  // A unit that was bought again since is no longer the customer's.
  return parts.some(({ serials }) => serials.some(number => shop.serials.get(number))) ? /./ : undefined
}

function bookReturn(shop: Shop, { kind, cart }: Bill, parts: Part[]): void {
  // The quantity is in base units already, hence the factor of one; with the line's own factor of
  // 12, a returned 6 would be booked as 72. These are copies, so `returned` is raised on the
  // originals below.
  const lines = parts.map(({ line, quantity, serials }) => ({ ...line, quantity, factor: ONE, serials }))
  bookGoods(shop, { kind, cart: { ...cart, lines } }, -1)
  for (const { line, quantity } of parts) line.returned = line.returned.plus(quantity)
}

/** What a return of the bill may be rounded by: to whole numbers, or to the coins of that day or of today. */
function coarsestCoin(shop: Shop, { coin, isWhole }: Bill): Fraction {
  if (isWhole) return ONE
  return coin.isBelow(shop.coin()) ? shop.coin() : coin
}

function checkRefund(shop: Shop, bill: Bill, parts: Part[]): void {
  const { cart, kind, refunds, total } = bill
  const coin = coarsestCoin(shop, bill)
  const refund = refunds.at(-1)!
  const worth = sum(parts.map(part => part.worth))
  const slack = coin.times(refunds.length)
  const figures = `${refund}, not ${worth}`
  shop.check(refund.isNear(worth, slack), `a ${kind} return comes to the model's total`, figures)
  const all = `${refunds.join(' + ')} of ${total}`
  // Each refund after the first may add one coin of rounding: three refunds of a bill of 100 in
  // coins of 0.01 may reach 100.02, while a single one may not exceed 100.
  const isWithin = !total.plus(shop.coin().times(refunds.length - 1)).isBelow(sum(refunds))
  shop.check(isWithin, 'refunds stay within the bill', all)
  const isAllBack = cart.lines.every(line => line.returned.isNear(line.quantity.times(line.factor), 1e-6))
  // No slack in coins here: the return that completes the bill has to even out what the earlier
  // ones were rounded by.
  if (isAllBack) shop.check(sum(refunds).isNear(total), 'goods that all came back have refunded the bill', all)
}

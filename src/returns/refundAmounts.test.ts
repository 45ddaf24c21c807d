// @vitest-environment happy-dom
/**
 * The store server checks a return by the device's own money rules, so these figures are worked by hand.
 * Tea is 100 plus 18 % tax, salt 20 without tax and 12 to the box, a phone 1180 with its tax. They are bought at half.
 */
import { expect, it } from 'vitest'
import { openOrder } from '../../test/harness/openOrder'
import { PHONE, SALT, TEA } from '../../test/harness/testShop'
import type { SettingsDocument } from '../../store-server/settings/defaultSettings'
import { noteFault } from '../../test/harness/faults'
import { signedInDevice } from '../../test/harness/openScreen'
import { smallTrade, type Bill } from '../../test/harness/trade'
import { roundFinely, sum } from '../common/numbers/rounding'
import type { Services } from '../core/services'
import type { StoredSale } from '../cart/serverSale'
import { shopOnPaper } from '../printing/paper/shopOnPaper'
import type { ReturnScreen } from './returnControllers'
import { returnSheet } from './returnSheet'
import { linesOf } from './returnSides'

const [PIECE, BOX] = [1, 2]
const percent = (value: number) => ({ value, bPercent: true })
const amount = (value: number) => ({ value, bPercent: false })
const salt = { item: SALT, quantity: 10 }
const tea = { item: TEA, quantity: 3 }

interface Case extends Bill {
  isPurchase?: boolean
  settings?: { roundOffMethod?: string; discountMethod?: string; decimalDigits?: number }
  /** What the bill came to. */
  paid: number
  /** So many pieces of the first line go back, for so much. */
  back: [pieces: number, refund: number]
}

const CASES: Record<string, Case> = {
  '10 % off the bill': { lines: [tea, salt], discount: percent(10), paid: 498.6, back: [1, 106.2] },
  // 118 × 504 ÷ 554
  '50 off the bill': { lines: [tea, salt], discount: amount(50), paid: 504, back: [1, 107.35] },
  // 118 × 0.8 × 0.9
  '20 % off the line, then 10 % off the total': {
    lines: [{ ...tea, discount: 20, discountBy: 'percent' }],
    discount: percent(10),
    paid: 254.88,
    back: [1, 84.96]
  },
  // (100 − 15) × 1.18
  '15 off each piece': { lines: [{ ...tea, discount: 15, discountBy: 'value' }], paid: 300.9, back: [1, 100.3] },
  // (100 − 20 − 10) × 1.18
  '20 % off the line and 10 % off the taxable amount': {
    lines: [{ ...tea, discount: 20, discountBy: 'percent' }],
    discount: percent(10),
    settings: { discountMethod: 'onTaxable' },
    paid: 247.8,
    back: [1, 82.6]
  },
  'a price with its tax in it, 100 off the bill': {
    lines: [{ item: PHONE, uniqueDetails: { serialnumber: 'S1', imeiNumbers: ['350001'] } }],
    discount: amount(100),
    paid: 1080,
    back: [1, 1080]
  },
  // 200 × 0.9 ÷ 12 × 5
  'boxes at a price of their own, 10 % off': {
    lines: [{ item: SALT, unitId: BOX, quantity: 2, price: 200, discount: 10, discountBy: 'percent' }],
    paid: 360,
    back: [5, 75]
  },
  // 33.30 × 1.18 is 39.29
  'a shop that rounds down': {
    lines: [{ ...tea, price: 33.3 }],
    settings: { roundOffMethod: 'downward' },
    paid: 117,
    back: [2, 78]
  },
  // Unrounded, 7 × 20 × 0.85 may come out a hair above 119.
  'a shop that rounds up': {
    lines: [salt],
    discount: percent(15),
    settings: { roundOffMethod: 'upward' },
    paid: 170,
    back: [7, 119]
  },
  // 353.823, and 117.941 for one
  'a shop with one decimal': {
    lines: [{ ...tea, price: 99.95 }],
    settings: { decimalDigits: 1 },
    paid: 353.8,
    back: [1, 117.9]
  },
  // 118.059; with CGST and SGST rounded each it would be 118.05
  'taxes that are no whole coins': { lines: [{ item: TEA, price: 100.05 }], paid: 118.06, back: [1, 118.06] },
  'a purchase with 25 off its total': {
    isPurchase: true,
    lines: [salt],
    discount: { ...amount(25), method: 'onTotal' },
    paid: 75,
    back: [4, 30]
  },
  // 120 × 0.7 ÷ 12 × 5
  'a purchase of boxes, 20 % off the line and 10 % off the taxable amount': {
    isPurchase: true,
    lines: [{ item: SALT, unitId: BOX, quantity: 2, discount: 20 }],
    discount: { ...percent(10), method: 'onTaxable' },
    paid: 168,
    back: [5, 35]
  }
}

it.each(Object.entries(CASES))('refunds what was paid: %s', async (_, { back: [pieces, refund], ...bill }) => {
  const shop = await smallTrade({ plain: noteFault })
  const stored = await shop.done<SettingsDocument>('get', 'applicationSettings/getApplicationSettings')
  const { roundOffMethod = 'none', discountMethod = 'onTotal', decimalDigits = 2 } = bill.settings ?? {}
  await shop.done('put', 'applicationSettings/updateApplicationSettings', {
    ...stored,
    numberFormat: { ...stored.numberFormat, roundOffMethod, decimalDigits },
    salesConfig: { ...stored.salesConfig, discountMethod }
  })
  const number = await (bill.isPurchase ? shop.buy(bill) : shop.sell(bill))
  const device = await signedInDevice({ shop: { server: shop.server, options: {} } })
  const screen = await device.open<ReturnScreen>(bill.isPurchase ? 'app.purchaseReturns' : 'app.salesreturns')

  await screen.getSaleDataByIdFunc(number, true)
  const [found] = screen.salesReturnData.resp
  expect([found.payments[0].payment_amount, found.cart.total]).toEqual([bill.paid, bill.paid])

  const [line] = linesOf(found)
  screen.changeReturnUnit(PIECE, line)
  screen.addItemToReturnCart(line)
  screen.editUniqueReturnQty(screen.salesReturnData.returnArray[0], 0, pieces)
  screen.saveEdittems()
  expect(screen.amount_due).toBe(refund)
  // With a note that is too large: what went back as change was no refund.
  screen.acceptPayment('Cash', refund + 500)
  await screen.completePayments('By hand')
  if (!bill.isPurchase) expect(sumOfSlip(screen, device.services)).toBe(refund)

  const left = roundFinely(bill.paid - refund)
  if (!left) return
  await device.caughtUp()
  await screen.getSaleDataByIdFunc(number, true)
  for (const line of linesOf(screen.salesReturnData.resp[0])) screen.addItemToReturnCart(line)
  expect(screen.amount_due).toBe(left)
  screen.acceptPayment('Cash', left)
  await screen.completePayments('The rest')
  expect(screen.completedReturn?.comment).toBe('The rest')
})

/** What a customer adds up: the lines, and what the total was rounded by. */
function sumOfSlip({ completedReturn, side }: ReturnScreen, { appState }: Services): number {
  const { tables, totals } = returnSheet(completedReturn!, side, shopOnPaper(appState.mergedConfigurationsData!))
  const roundOff = totals!.find(({ label }) => label === 'Round Off:')?.value ?? 0
  return sum([...tables![0].rows.map(({ cells }) => Number(cells.at(-1))), Number(roundOff)], roundFinely)
}

it('refunds a table’s bill with its service charge', async () => {
  const order = await openOrder('14', 2)
  order.services.appState.mergedConfigurationsData!.easyProcess = { value: true }
  await order.screen.makeQuickPayment()
  await expect.poll(() => order.screen.receiptSale?.total).toBe(88)
  const { sale_id } = order.screen.receiptSale as StoredSale
  await order.caughtUp()

  const screen = await order.open<ReturnScreen>('app.salesreturns')
  await screen.getSaleDataByIdFunc(sale_id, true)
  for (const line of linesOf(screen.salesReturnData.resp[0])) screen.addItemToReturnCart(line)
  expect(screen.amount_due).toBe(88)
  screen.acceptPayment('Cash', 88)
  await screen.completePayments('Cold')
  expect(screen.completedReturn).toBeDefined()
})

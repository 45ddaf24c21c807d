/**
 * The discount of a line, and the form of the discount on the whole bill, which no screen shows. The store server
 * reckons what counts.
 */
import { roundTo } from '../../common/numbers/rounding'
import type { Services } from '../../core/services'
import type { BillDiscount, PurchaseLine } from '../serverPurchase'
import { shownPurchase, type PurchaseKit } from './purchaseKit'

export interface DiscountKit {
  globalDiscountParamTemp: BillDiscount
  /** The form's percent before it is rounded. */
  globalDiscountPercentActual: number
  invalidGlobalDiscount: boolean

  /** After a percent was picked for the line in the form. */
  localDiscountHandler(line: PurchaseLine): void
  calculateDiscountByPerc(): void
  /** @unused */
  calculateDiscountByAmt(): void
  /** @unused */
  calculateDiscountByMethod(): void
  setGlobalDiscount(discount?: Partial<BillDiscount>): Promise<unknown>
  followBillDiscount(): void
  resetGlobalDiscountParam(): void
}

const noDiscount = () => ({
  globalDiscountParamTemp: { method: 'onTotal', amount: 0, percent: 0, bPercent: true, value: 0 },
  globalDiscountPercentActual: 0,
  invalidGlobalDiscount: false
})

const LOADED_PERCENT_DIGITS = 2

export function installDiscounts(screen: PurchaseKit, { receivingsServerApis }: Services): void {
  const form = () => screen.globalDiscountParamTemp
  const rounded = (figure: number) => roundTo(screen.decimalsLimit)(figure)

  function base(): number {
    const { totalNoGlobalDiscount = 0, totalNoTaxNoDiscount = 0 } = shownPurchase(screen)
    return form().method === 'onTotal' ? totalNoGlobalDiscount : totalNoTaxNoDiscount
  }

  function setPercent(percent: number): void {
    screen.globalDiscountPercentActual = percent
    screen.invalidGlobalDiscount = !(percent >= 0 && percent < 100)
  }

  const members: DiscountKit = {
    ...noDiscount(),

    localDiscountHandler(line) {
      if (!Number.isFinite(line.discount)) return
      const discount = line.discount! < 100 ? line.discount! : 0
      const totalNoTaxWithDiscount = line.totalNoTaxNoDiscount * (1 - discount / 100)
      const total = totalNoTaxWithDiscount * (1 + line.totalTaxPercent / 100)
      // Also on a line that was reduced by an amount, or the amount would be sent in its place.
      Object.assign(line, { discount, discountBy: 'percent', totalNoTaxWithDiscount, total })
    },
    calculateDiscountByPerc() {
      const { percent } = Object.assign(form(), { bPercent: true })
      if (percent === undefined) return void (screen.invalidGlobalDiscount = true)
      Object.assign(form(), { value: percent, amount: rounded((base() * percent) / 100) })
      setPercent(percent)
    },
    calculateDiscountByAmt() {
      const { amount } = Object.assign(form(), { bPercent: false })
      if (amount === undefined) return void (screen.invalidGlobalDiscount = true)
      setPercent((amount * 100) / base())
      Object.assign(form(), { value: amount, percent: rounded(screen.globalDiscountPercentActual) })
    },
    calculateDiscountByMethod() {
      screen.calculateDiscountByPerc()
      if (form().percent !== undefined) form().percent = rounded(screen.globalDiscountPercentActual)
    },
    async setGlobalDiscount({ amount, bPercent, method, value } = {}) {
      if (value === undefined || bPercent === undefined || !method || (bPercent && value >= 100)) return
      const discount = { amount, bPercent, method, value, percent: screen.globalDiscountPercentActual }
      return screen.changeCart(async () => (await receivingsServerApis.setGlobalDiscount(discount)).data)
    },
    followBillDiscount() {
      const { discount } = shownPurchase(screen)
      if (!discount?.value) return
      const { percent = 0 } = discount
      screen.globalDiscountParamTemp = { ...discount, percent: roundTo(LOADED_PERCENT_DIGITS)(percent) }
      screen.globalDiscountPercentActual = percent
    },
    resetGlobalDiscountParam: () => void Object.assign(screen, noDiscount())
  }
  Object.assign(screen, members)
}

/** The discount on the whole bill, typed as a percent or as an amount: each field follows the other. */
import type { Services } from '../../core/services'
import { partDecimals } from '../../common/numbers/decimals'
import { roundTo } from '../../common/numbers/rounding'
import type { CartScreen } from './salesCartKit'
import { showAnswer } from './showAnswer'

export interface DiscountKit {
  /** Why the typed discount can't be given; empty when it can. */
  readonly globalDiscountError: string

  calculateAmt(): void
  calculatePercent(): void
  /** The typed discount may be sent. */
  checkGlobalDisCondition(): boolean
  /** Without the flag the value is a percent. */
  setGlobalDiscount(value: number, isAmount?: boolean): Promise<unknown>
}

export function installDiscount(screen: CartScreen, services: Services): void {
  const { appState, salesServerApis } = services
  const shownSale = () => screen.serverSalesDataClone.salesData
  const rounded = (amount: number) =>
    roundTo(partDecimals(appState.mergedConfigurationsData?.numberFormat?.decimalDigits))(amount)

  function discountBase(): number {
    const { discountBase: named, noTaxNoDiscountNoCharges, totalNoSpotDiscount } = shownSale()
    const isOnTotal = appState.mergedConfigurationsData?.salesConfig?.discountMethod === 'onTotal'
    return named ?? Math.abs(isOnTotal ? totalNoSpotDiscount : noTaxNoDiscountNoCharges)
  }

  /** The whole bill may be given away. Then the cashier types its rounded amount: 53.75 for 53.749. */
  const isMoreThanAll = (amount: number) => amount > rounded(discountBase())

  function discountError(): string {
    const { amt = 0, percent = 0 } = shownSale().globalDiscountInfo ?? {}
    if (isMoreThanAll(amt)) return 'Invalid discount Amount'
    return percent > 100 ? 'Invalid discount percent' : ''
  }

  const members: Omit<DiscountKit, 'globalDiscountError'> = {
    calculateAmt() {
      const discount = shownSale().globalDiscountInfo
      // At most all, or a percent that is too high would be called a wrong amount.
      if (discount) discount.amt = rounded((discountBase() * Math.min(discount.percent, 100)) / 100)
    },
    calculatePercent() {
      const discount = shownSale().globalDiscountInfo
      if (!discount) return
      const percent = (discount.amt * 100) / discountBase() || 0
      discount.percent = isMoreThanAll(discount.amt) ? percent : Math.min(percent, 100)
    },
    checkGlobalDisCondition: () => Boolean(shownSale().globalDiscountInfo) && !screen.globalDiscountError,
    setGlobalDiscount: (value, isAmount = false) =>
      showAnswer(screen, () => salesServerApis.setGlobalDiscount({ value, bPercent: !isAmount }))
  }
  Object.assign(screen, members)
  Object.defineProperty(screen, 'globalDiscountError', { get: discountError, enumerable: true, configurable: true })
}

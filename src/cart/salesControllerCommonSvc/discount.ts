/** The discount on the whole bill, typed as a percent or as an amount: each field follows the other. */
import type { Services } from '../../core/services'
import { withDecimals } from '../../common/numbers/decimals'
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
  setGlobalDiscount(value: number, isAmount?: boolean): Promise<void>
}

export function installDiscount(screen: CartScreen, services: Services): void {
  const { appState, salesServerApis } = services
  const shownSale = () => screen.serverSalesDataClone.salesData

  function discountBase(): number {
    const { discountBase: named, noTaxNoDiscountNoCharges, totalNoSpotDiscount } = shownSale()
    const isOnTotal = appState.mergedConfigurationsData?.salesConfig?.discountMethod === 'onTotal'
    return named ?? Math.abs(isOnTotal ? totalNoSpotDiscount : noTaxNoDiscountNoCharges)
  }

  function discountError(): string {
    const { amt = 0, percent = 0 } = shownSale().globalDiscountInfo ?? {}
    if (amt > discountBase()) return 'Invalid discount Amount'
    return percent > 100 ? 'Invalid discount percent' : ''
  }

  const members: Omit<DiscountKit, 'globalDiscountError'> = {
    calculateAmt() {
      const discount = shownSale().globalDiscountInfo
      const digits = appState.mergedConfigurationsData?.numberFormat?.decimalDigits
      if (discount) discount.amt = Number(withDecimals((discountBase() * discount.percent) / 100 || 0, digits))
    },
    calculatePercent() {
      const discount = shownSale().globalDiscountInfo
      if (discount) discount.percent = (discount.amt * 100) / discountBase() || 0
    },
    checkGlobalDisCondition: () => Boolean(shownSale().globalDiscountInfo) && !screen.globalDiscountError,
    async setGlobalDiscount(value, isAmount = false) {
      await showAnswer(screen, salesServerApis.setGlobalDiscount({ value, bPercent: !isAmount }))
    }
  }
  Object.assign(screen, members)
  Object.defineProperty(screen, 'globalDiscountError', { get: discountError, enumerable: true, configurable: true })
}

import type { Services } from '../../core/services'
import { decimalCount } from '../numbers/decimals'
import { figureText } from '../numbers/money'
import { roundTo } from '../numbers/rounding'

export interface QuantityKit {
  /** The quantity as the settings' number format shows it; tiny ones as "5.0e-5". */
  showInExponential(quantity: unknown): number | string
}

/** More decimals than this no quantity is shown with, whatever the settings say. */
const FINEST_DIGITS = 5

export function installQuantityKit(screen: QuantityKit, services: Services): void {
  screen.showInExponential = quantity => {
    const number = typeof quantity === 'string' && quantity.trim() ? Number(quantity) : quantity
    if (typeof number !== 'number' || Number.isNaN(number)) {
      services.loggerSvc.error(`num is invalid for the item :${String(quantity)}`)
      return 0
    }
    const { qtyDecimalDigits, showQuantityInExpont } = services.appState.mergedConfigurationsData?.numberFormat ?? {}
    const digits = decimalCount(qtyDecimalDigits ?? FINEST_DIGITS)
    const isTiny = number !== 0 && Math.abs(number) < smallestShown(digits)
    if (isTiny && showQuantityInExpont) return number.toExponential(1)
    const rounded = roundTo(digits)(number)
    const text = figureText(rounded, services.appState.mergedConfigurationsData)
    // Where the text looks the same as the number, this gives the number, because numbers can still be compared.
    return text === String(rounded) ? rounded : text
  }
}

const smallestShown = (digits: number) => (digits === 0 ? 0 : 10 ** -Math.min(digits, FINEST_DIGITS))

/** Small decisions that every feature makes the same way: money, rounding, ids, lists. */
import type { Services } from '../core/services'
import { partsOfDocumentId } from './documentId'
import { currencyText } from './numbers/money'
import { roundOff, type Round } from './numbers/rounding'

export interface UtilsSvc {
  /** @unused Always with two decimals. Screens show money with `displayFilters.money`, reports with `currencyText`. */
  to_currency(value: number | string): string
  /** @unused */
  to_currency2(value: number): string
  /** Methods: "upward", "downward", "round"; any other keeps the shop's decimals. */
  numberRoundOffFormat(value: number | string | undefined, roundOffMethod?: string): number
  /** @unused */
  getConfigType(docId: string): string
  getId(docId: string): string | 0
  /** A copy through JSON: what that can't hold (functions, dates) is lost. */
  clone<Value>(value: Value): Value
  /** Removes the first such element. */
  pop1<Element>(list: Element[], element: Element): void
  /** @unused Adds the element unless the list has it. */
  push1<Element>(list: Element[], element: Element): void
  /** @unused */
  showLoading(): void
  /** @unused */
  hideLoading(): void
}

/** Half a coin goes up, by the value times 100: 2.675 becomes 2.68. No amount of the shop is rounded like this. */
export const roundHalfUp: Round = amount => Math.round(amount * 100) / 100

export function utilsSvc({ appState, loadingOverlay }: Services): UtilsSvc {
  const toCurrency = (value: number | string) =>
    currencyText(roundHalfUp(Number.parseFloat(String(value))), {
      ...appState.mergedConfigurationsData,
      numberFormat: { decimalDigits: 2 }
    })
  return {
    to_currency: toCurrency,
    to_currency2: toCurrency,
    numberRoundOffFormat(value, roundOffMethod) {
      const number = Number.parseFloat(String(value).replaceAll(',', ''))
      return roundOff(number, roundOffMethod, appState.mergedConfigurationsData?.numberFormat?.decimalDigits)
    },
    getConfigType: docId => partsOfDocumentId(docId).type ?? '',
    getId: docId => partsOfDocumentId(docId).key ?? 0,
    clone: value => (typeof value === 'object' ? (JSON.parse(JSON.stringify(value)) as typeof value) : value),
    pop1(list, element) {
      const position = list.indexOf(element)
      if (position >= 0) list.splice(position, 1)
    },
    push1(list, element) {
      if (!list.includes(element)) list.push(element)
    },
    showLoading: () => loadingOverlay.show(),
    hideLoading: () => loadingOverlay.hide()
  }
}

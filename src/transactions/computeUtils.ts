/** How reports and returns count: dates, amounts, and what stored lines come to. */
import { decimalsFor } from '../common/numbers/decimals'
import { roundHalfUp } from '../common/utilsSvc'
import type { Services } from '../core/services'
import { dateText, dateTimeText } from '../common/numbers/dates'
import { cartMoney, type ComputedCart } from './money/cart'
import { purchaseLineMoney, type PricedPurchaseLine, type PurchaseLineMoney } from './money/purchaseLine'
import { addToRateBucket, type RateBuckets } from './money/rateBuckets'
import { percentOf, priceWithoutTax } from './money/rates'
import { saleLineMoney, type PricedSaleLine, type SaleLineMoney } from './money/saleLine'
import { edgeOfDay, END_OF_DAY, instantOf, queryKey, START_OF_DAY, type DayEdge, type ReportDate } from './reportDates'
import type { PurchaseDiscount, TaxAmounts } from './documents/fieldOrders'
import { parseTransDocs } from './documents/parseTransDocs'
import { transformSaleDoc } from './documents/transformSaleDoc'

/** By GST rate, for exports. */
interface ForExport {
  taxForExport?: Record<string, TaxAmounts>
}

/** The carts leave what a line comes to in `computations`. */
type Computed<Line, Money> = Line & { computations?: Money & { totalWithTax: number } }

export type ComputedSaleLine = Computed<PricedSaleLine, SaleLineMoney>
export type ComputedPurchaseLine = Computed<PricedPurchaseLine, PurchaseLineMoney & { totWithTaxNoGD: number }>

export interface ComputeUtils {
  transformSaleDoc: typeof transformSaleDoc
  parseTransDocs: typeof parseTransDocs

  /** By the shop's date format; the empty text for no date. */
  getFormattedDateForReportDisplay(date: ReportDate): string
  /** @unused Queries take their dates from `reportDates.ts`. */
  getFormattedDateTimeForReportDisplay(date: ReportDate): string
  /**
   * @unused In ms, as views are keyed; empty for no date. `startEnd` counts only in shops that report by whole days.
   */
  getFormattedDateForQuery(date: ReportDate, startEnd: DayEdge, bDefaultToday?: boolean): number | ''
  /** @unused First and last ms of the day; of today for no date. */
  getStartOfDayDateFormat(date?: ReportDate): number | ''
  /** @unused */
  getEndOfDayDateFormat(date?: ReportDate): number | ''

  /**
   * @unused Two decimals. What is no number stays as it is. Amounts are worked out by `money/rates.ts` and
   * `common/numbers/rounding.ts`.
   */
  mathRoundOf<Value>(value: Value): Value
  /** @unused */
  computepxax0dot01(percent: number, amount: number): number
  add(a: number, b: number): number
  subtract(a: number, b: number): number
  /** @unused */
  calculatePriceExcludingTax(price: number, taxPercent: number): number
  /** @unused */
  getPriceTaxEx(price: number, bTaxInclusive: boolean, totalTaxPercent: number): number

  /** `iAddGlobalDiscount` 0 leaves the bill discount out. With `calculations` the line is added to its GST rate there. */
  computeItem(line: PricedSaleLine, iAddGlobalDiscount?: number, calculations?: RateBuckets): SaleLineMoney & ForExport
  /** Both carts keep the decimals of `billTotal`: the shop may have given them up since. */
  computeCart(
    lines: ComputedSaleLine[],
    roundOfMethod?: string,
    iAddGlobalDiscount?: number,
    billTotal?: number
  ): ComputedCart & { globalDiscountInfo: { amt: number; percent: number } }
  computePurItem(
    line: PricedPurchaseLine,
    globalDiscountInfo?: PurchaseDiscount | number,
    calculations?: RateBuckets
  ): PurchaseLineMoney & ForExport
  computePurchaseCart(
    lines: ComputedPurchaseLine[],
    roundOfMethod?: string,
    globalDiscountInfo?: PurchaseDiscount | number,
    billTotal?: number
  ): ComputedCart & { discount: number }
}

export function computeUtils({ appState }: Services): ComputeUtils {
  const settings = () => appState.mergedConfigurationsData
  const digitsOf = (billTotal = 0) => decimalsFor(billTotal, settings()?.numberFormat?.decimalDigits)
  const withTax = (amount: number, { totalTaxPercent }: { totalTaxPercent: number }) =>
    amount * (1 + 0.01 * totalTaxPercent)

  const utils: ComputeUtils = {
    transformSaleDoc,
    parseTransDocs,

    getFormattedDateForReportDisplay: date => dateText(instantOf(date), settings()),
    getFormattedDateTimeForReportDisplay: date => dateTimeText(instantOf(date), settings()),
    getFormattedDateForQuery: (date, startEnd, bDefaultToday) =>
      queryKey(date || (bDefaultToday ? Date.now() : undefined), startEnd, settings()),
    getStartOfDayDateFormat: date => dayEdge(date, START_OF_DAY),
    getEndOfDayDateFormat: date => dayEdge(date, END_OF_DAY),

    mathRoundOf: value => (typeof value === 'number' ? roundHalfUp(value) : value) as typeof value,
    computepxax0dot01: percentOf,
    add: (a, b) => a + b,
    subtract: (a, b) => a - b,
    calculatePriceExcludingTax: priceWithoutTax,
    getPriceTaxEx: (price, bTaxInclusive, percent) => (bTaxInclusive ? priceWithoutTax(price, percent) : price),

    computeItem(line, iAddGlobalDiscount, calculations) {
      const money = saleLineMoney(line, iAddGlobalDiscount)
      const { cost, profit, taxes } = money
      Object.assign(line, { cost, profit, taxes })
      return calculations ? { ...money, taxForExport: addToRateBucket(calculations, line.itemTaxList, money) } : money
    },
    computeCart(lines, roundOfMethod, iAddGlobalDiscount, billTotal) {
      const computed = lines.map(line => {
        const money = utils.computeItem(line, iAddGlobalDiscount)
        line.computations = { ...money, totalWithTax: money.total }
        return money
      })
      return {
        ...cartMoney(computed, digitsOf(billTotal), roundOfMethod),
        globalDiscountInfo: { amt: 0, percent: 0 }
      }
    },
    computePurItem(line, globalDiscountInfo, calculations) {
      const money = purchaseLineMoney(line, globalDiscountInfo)
      Object.assign(line, { discount_percent: money.discount })
      return calculations ? { ...money, taxForExport: addToRateBucket(calculations, line.itemTaxList, money) } : money
    },
    computePurchaseCart(lines, roundOfMethod, globalDiscountInfo, billTotal) {
      const computed = lines.map(line => {
        const money = utils.computePurItem(line, globalDiscountInfo)
        const { subTotal, subTotalWithoutGD, taxes } = money
        const computations = {
          ...money,
          totalWithTax: withTax(subTotal, money),
          totWithTaxNoGD: withTax(subTotalWithoutGD, money)
        }
        Object.assign(line, { computations, taxes, globalDiscountInfo })
        return money
      })
      return { ...cartMoney(computed, digitsOf(billTotal), roundOfMethod), discount: 0 }
    }
  }
  return utils
}

function dayEdge(date: ReportDate, edge: DayEdge): number | '' {
  const instant = instantOf(date || Date.now())
  return instant === undefined ? '' : edgeOfDay(instant, edge)
}

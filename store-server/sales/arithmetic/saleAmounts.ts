import {
  billTotal,
  inCoins,
  type ExactLine,
  type Tax,
  type TaxAmount,
  type TaxedAmount
} from '../../../src/transactions/money/inCoins'
import { priceWithoutTax, totalPercent } from '../../../src/transactions/money/rates'
import { saleLineMoney, type SaleLineMoney } from '../../../src/transactions/money/saleLine'
import {
  discountBase,
  shareDiscount,
  type BillDiscount,
  type DiscountMethod,
  type SharedDiscount
} from './billDiscount'
import { roundFinely, roundTo, sum, type Round, type RoundOffMethod } from '../../../src/common/numbers/rounding'
import { namedTaxes, slabTax, type TaxSlab } from './taxes'

/*
 * The money of a sale, by the rules that devices read stored lines with: what is taken back is refunded as it
 * was paid. The bill discount is shared out over the lines, since their taxes fall with it.
 */

export interface PricedLine {
  quantity: number
  /** Of one unit; with its taxes when `bSPTaxInclusive`. */
  price: number
  bSPTaxInclusive: boolean
  /** Percent, or an amount off the price of one unit. */
  discount: number
  discountBy: 'percent' | 'value'
  taxes: Tax[]
  slab?: TaxSlab
  /** Such as a service charge: percents of what is taxed, and not taxed themselves. */
  charges?: Tax[]
}

export interface SaleTerms {
  bLocalTax: boolean
  billDiscount?: BillDiscount
  discountMethod: DiscountMethod
  roundOffMethod: RoundOffMethod
  decimalDigits: number
}

export interface LineAmounts {
  /** Of one unit. */
  priceWithoutTax: number
  /** What is taxed before the bill discount, with the line's own discount put back. */
  fullPrice: number
  /** The line's own discount, off the price as it is marked. */
  discount: number
  /** With taxes, before the bill discount. */
  totalBeforeBillDiscount: number
  /** Its share of the bill discount, in percent of its full price. */
  billDiscountPercent: number
  /** What is taxed after all discounts, the taxes on it, and both together. */
  taxable: number
  taxes: TaxAmount[]
  total: number
}

export interface SaleAmounts {
  lines: LineAmounts[]
  fullPrice: number
  lineDiscount: number
  billDiscount: number
  billDiscountPercent: number
  billDiscountBase: number
  totalBeforeBillDiscount: number
  taxable: number
  tax: number
  /** For each line, on top of its total. */
  charges: TaxAmount[][]
  /** The lines' total with their charges, rounded off as the shop does. */
  total: number
}

/** Slabs whose percent falls as the price rises may never settle. */
const MOST_ROUNDS = 20

/** Answers and stored sales name a percent, however the discount was given. */
export const discountPercent = ({ discount, discountBy, price }: PricedLine) =>
  discountBy === 'percent' ? discount : price && (discount * 100) / price

export function saleAmounts(lines: PricedLine[], terms: SaleTerms): SaleAmounts {
  const { discountMethod, decimalDigits } = terms
  const round = roundTo(decimalDigits)
  const { undiscounted, exact, shared } = exactLines(lines, terms)
  const money = undiscounted.map(line => line.money)
  const before = inCoins(undiscounted, decimalDigits)
  const after = shared ? inCoins(exact, decimalDigits) : before

  const amounts = lines.map((line, index): LineAmounts => {
    const { taxable, taxes, total } = after[index]
    const discount = lineDiscount(line, before[index], round)
    return {
      priceWithoutTax: line.bSPTaxInclusive ? round(priceWithoutTax(line.price, totalPercent(taxes))) : line.price,
      fullPrice: sum([before[index].taxable, discount], round),
      discount,
      totalBeforeBillDiscount: before[index].total,
      billDiscountPercent: shared?.shares[index] ?? 0,
      taxable,
      taxes,
      total
    }
  })
  const total = (pick: (line: LineAmounts, index: number) => number) => sum(amounts.map(pick), round)
  return {
    lines: amounts,
    charges: after.map(line => line.charges),
    fullPrice: total(line => line.fullPrice),
    lineDiscount: total(line => line.discount),
    billDiscount: total((line, index) =>
      discountMethod === 'onTotal'
        ? line.totalBeforeBillDiscount - line.total
        : undiscounted[index].taxable - exact[index].taxable
    ),
    billDiscountPercent: shared?.percent ?? 0,
    billDiscountBase: roundFinely(discountBase(discountMethod, money)),
    totalBeforeBillDiscount: total(line => line.totalBeforeBillDiscount),
    taxable: total(line => line.taxable),
    tax: total(line => line.total - line.taxable),
    total: billTotal(exact, terms.roundOffMethod, decimalDigits)
  }
}

/** Half a coin of a percent is not rounded twice: the discount and what is left come to the marked price. */
function lineDiscount(
  { bSPTaxInclusive, discount, discountBy, price, quantity }: PricedLine,
  left: TaxedAmount,
  round: Round
) {
  if (!discount || discountBy === 'value') return round(quantity * discount)
  return sum([round(quantity * price), bSPTaxInclusive ? -left.total : -left.taxable], round)
}

type LineMoney = ExactLine & { money: SaleLineMoney }

/**
 * A slab taxes by the price after all discounts, and what a discount on the bill takes off a line can depend on its
 * taxes. `shares` are those of the round before: it ends when they lead to the same taxes as their successors.
 */
function exactLines(
  lines: PricedLine[],
  terms: SaleTerms,
  shares = lines.map(() => 0),
  roundsLeft = MOST_ROUNDS
): { undiscounted: LineMoney[]; exact: LineMoney[]; shared?: SharedDiscount } {
  const { billDiscount, bLocalTax, discountMethod } = terms
  const taxes = lines.map((line, index) => taxesOf(line, shares[index]))
  const moneyOf = (line: PricedLine, index: number, share?: number) =>
    lineMoney(line, namedTaxes(taxes[index], bLocalTax), share)
  const undiscounted = lines.map((line, index) => moneyOf(line, index))
  if (!billDiscount) return { undiscounted, exact: undiscounted }

  const money = undiscounted.map(line => line.money)
  const shared = shareDiscount(billDiscount, discountMethod, money)
  const isSettled = lines.every(
    (line, index) => totalPercent(taxesOf(line, shared.shares[index])) === totalPercent(taxes[index])
  )
  if (!isSettled && roundsLeft) return exactLines(lines, terms, shared.shares, roundsLeft - 1)
  return { undiscounted, exact: lines.map((line, index) => moneyOf(line, index, shared.shares[index])), shared }
}

function taxesOf(line: PricedLine, billDiscountShare: number): Tax[] {
  if (!line.slab) return line.taxes
  const price = line.price * (1 - (discountPercent(line) + billDiscountShare) / 100)
  return [...line.taxes, ...slabTax(line.slab, price)]
}

function lineMoney(line: PricedLine, taxes: Tax[], gDiscountPercent = 0): LineMoney {
  const { bSPTaxInclusive, charges = [] } = line
  const money = saleLineMoney({
    item_id: 0,
    purchasePrice: 0,
    quantity_purchased: line.quantity,
    sellingPrice: line.price,
    bSPTaxInclusive,
    discount_percent: discountPercent(line),
    gDiscountPercent,
    itemTaxList: taxes,
    chargesList: charges
  })
  return {
    money,
    taxable: money.totalWithoutCharges,
    taxes,
    isTaxInclusive: bSPTaxInclusive,
    charges,
    total: money.total
  }
}

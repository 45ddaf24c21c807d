import { billDiscountAmount, shareOut, type BillDiscount, type DiscountMethod } from './billDiscount'
import { roundOff, roundTo, sum, type Round, type RoundOffMethod } from './rounding'
import {
  addTaxes,
  namedTaxes,
  priceWithoutTax,
  slabTax,
  takeTaxesOut,
  type Tax,
  type TaxAmount,
  type TaxSlab
} from './taxes'

/*
 * The money of a sale. Each line is rounded once; the totals are sums of the rounded lines, so that a
 * receipt can be added up by hand. The bill discount is shared out over the lines, since their taxes
 * fall with it.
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
  totalBeforeBillDiscount: number
  taxable: number
  tax: number
  /** For each line, on top of its total. */
  charges: TaxAmount[][]
  /** The lines' total with their charges, rounded off as the shop does. */
  total: number
}

export function saleAmounts(lines: PricedLine[], terms: SaleTerms): SaleAmounts {
  const round = roundTo(terms.decimalDigits)
  const undiscounted = lines.map(line => beforeBillDiscount(line, terms.bLocalTax, round))
  const { discounted, ...billDiscount } = withBillDiscount(undiscounted, terms, round)
  const total = (pick: (line: LineAmounts) => number) => sum(discounted.map(pick), round)
  const charges = discounted.map(({ taxable }, index) => addTaxes(taxable, lines[index].charges ?? [], round).taxes)
  return {
    lines: discounted,
    charges,
    fullPrice: total(line => line.fullPrice),
    lineDiscount: total(line => line.discount),
    ...billDiscount,
    totalBeforeBillDiscount: total(line => line.totalBeforeBillDiscount),
    taxable: total(line => line.taxable),
    tax: total(line =>
      sum(
        line.taxes.map(tax => tax.amount),
        round
      )
    ),
    total: roundOff(
      sum([total(line => line.total), ...charges.flat().map(charge => charge.amount)], round),
      terms.roundOffMethod
    )
  }
}

function beforeBillDiscount(line: PricedLine, bLocalTax: boolean, round: Round): LineAmounts {
  const unitDiscount = line.discountBy === 'percent' ? (line.price * line.discount) / 100 : line.discount
  const taxes = namedTaxes(
    [...line.taxes, ...(line.slab ? slabTax(line.slab, line.price - unitDiscount) : [])],
    bLocalTax
  )
  const asTaxed = line.bSPTaxInclusive ? takeTaxesOut : addTaxes
  const marked = round(line.quantity * line.price)
  const discount = round(line.quantity * unitDiscount)
  const amounts = asTaxed(sum([marked, -discount], round), taxes, round)
  return {
    priceWithoutTax: line.bSPTaxInclusive ? round(priceWithoutTax(line.price, taxes)) : line.price,
    fullPrice: sum([amounts.taxable, discount], round),
    discount,
    totalBeforeBillDiscount: amounts.total,
    ...amounts
  }
}

/** "onTotal" takes the discount off what the customer would pay, "onTaxable" off the prices before tax. */
function withBillDiscount(lines: LineAmounts[], terms: SaleTerms, round: Round) {
  const onTotal = terms.discountMethod === 'onTotal'
  const reduced = (line: LineAmounts) => (onTotal ? line.total : line.taxable)
  const base = sum(
    lines.map(line => (onTotal ? line.total : line.fullPrice)),
    round
  )
  const amount = billDiscountAmount(terms.billDiscount, base, sum(lines.map(reduced), round), round)
  const shares = shareOut(amount, lines.map(reduced), round)
  const asTaxed = onTotal ? takeTaxesOut : addTaxes
  return {
    billDiscount: amount,
    billDiscountPercent: terms.billDiscount?.bPercent ? terms.billDiscount.value : base && (amount * 100) / base,
    discounted: amount
      ? lines.map((line, index) => ({
          ...line,
          ...asTaxed(sum([reduced(line), -shares[index]], round), line.taxes, round)
        }))
      : lines
  }
}

import { supplierName } from '../../../src/people/fullName'
import type { PersonDocument } from '../../documents'
import { taxBreakups } from '../../../src/transactions/money/breakups'
import { saleAmounts, type LineAmounts, type PricedLine, type SaleAmounts } from '../../sales/arithmetic/saleAmounts'
import { roundFinely, roundTo, sum, type Round } from '../../../src/common/numbers/rounding'
import { totalPercent } from '../../../src/transactions/money/rates'
import { paidOf } from '../../sales/openSale/payments'
import { paymentRounding } from '../../sales/openSale/saleAnswer'
import type { SettingsDocument } from '../../settings/defaultSettings'
import { directionOf, priceOf, PURCHASE_ON_CREDIT, type OpenPurchase, type PurchaseLine } from './openPurchase'

/** A stored purchase keeps those that it was made in. */
const decimalsOf = ({ edited }: OpenPurchase, { numberFormat }: SettingsDocument): number =>
  edited?.decimalDigits ?? Number(numberFormat.decimalDigits)

export const lineRounding = (purchase: OpenPurchase, settings: SettingsDocument): Round =>
  roundTo(decimalsOf(purchase, settings))

/** Buying is reckoned like selling, but a supplier's bill is not rounded off. */
export function amountsOf(purchase: OpenPurchase, settings: SettingsDocument): SaleAmounts {
  const { lines, bLocalTax, billDiscount } = purchase
  return saleAmounts(lines.map(pricedLine), {
    bLocalTax,
    billDiscount,
    discountMethod: billDiscount?.method ?? 'onTotal',
    roundOffMethod: 'none',
    decimalDigits: decimalsOf(purchase, settings)
  })
}

export function pricedLine(line: PurchaseLine): PricedLine {
  const { quantity, discount, discountBy, taxes, slab } = line
  return { quantity, discount, discountBy, taxes, slab, price: priceOf(line), bSPTaxInclusive: line.bPPTaxInclusive }
}

export const paymentOptions = (settings: SettingsDocument): Record<string, string> => ({
  ...settings.creditPaymentOptions,
  [PURCHASE_ON_CREDIT]: PURCHASE_ON_CREDIT
})

export const quantityOf = ({ lines }: OpenPurchase) => roundFinely(lines.reduce((all, line) => all + line.quantity, 0))

export const paymentTypesOf = ({ payments }: OpenPurchase) => payments.map(payment => payment.payment_type).join(', ')

export const isReady = ({ hasBatchNumber, batchId }: PurchaseLine) => !hasBatchNumber || batchId !== ''

/** The whole purchase, as every change of it is answered. */
export function purchaseAnswer(purchase: OpenPurchase, settings: SettingsDocument, supplier?: PersonDocument) {
  const { lines, billDiscount = { method: 'onTotal', bPercent: true, value: 0 } } = purchase
  const { time, ...details } = purchase.details
  const amounts = amountsOf(purchase, settings)
  const round = lineRounding(purchase, settings)
  return {
    cart: lines.map((line, index) => lineAnswer(line, amounts.lines[index], settings, round)),
    discount: { ...billDiscount, amount: amounts.billDiscount, percent: amounts.billDiscountPercent },
    totalNoTaxNoDiscount: amounts.fullPrice,
    totalNoGlobalDiscount: amounts.totalBeforeBillDiscount,
    taxes: taxBreakups(amounts.lines, round).taxes,
    total: amounts.total,
    ...paymentFields(purchase, amounts.total, settings),
    ...(supplier && supplierFields(supplier)),
    ...details,
    ...(time !== undefined && { receiving_time: new Date(time).toISOString() }),
    bLocalTax: purchase.bLocalTax,
    mode: purchase.mode,
    bReadyForCheckout: lines.length > 0 && lines.every(isReady)
  }
}

function lineAnswer(line: PurchaseLine, amounts: LineAmounts, settings: SettingsDocument, round: Round) {
  const { taxes: _taxes, slab: _slab, stockKey: _stockKey, knownUnits: _knownUnits, ...told } = line
  const { purchasePrice, mrp, pProfilesData } = line.unitsInfo[line.unitId]
  const rate = totalPercent(amounts.taxes)
  return {
    ...told,
    purchasePrice,
    price: purchasePrice,
    mrp,
    sellingPrice: pProfilesData[settings.salesConfig.pProfileId]?.sellingPrice ?? 0,
    receiving_quantity: 1,
    discounted_price: amounts.discount,
    totalNoTaxNoDiscount: amounts.fullPrice,
    totalNoTaxWithDiscount: round(amounts.totalBeforeBillDiscount / (1 + rate / 100)),
    totalNoGlobalDiscount: amounts.totalBeforeBillDiscount,
    subTotal: amounts.taxable,
    total: amounts.total,
    totalTaxPercent: rate,
    itemTaxList: amounts.taxes.map(({ name, percent, amount }) => ({ name, percent, Amt: amount })),
    bReadyForCheckout: isReady(line)
  }
}

function paymentFields(purchase: OpenPurchase, total: number, settings: SettingsDocument) {
  const round = paymentRounding(purchase, settings)
  const paid = paidOf(purchase.payments, round)
  const amountDue = sum([total, -paid], round)
  return {
    payments: purchase.payments,
    payment_type: paymentTypesOf(purchase),
    payment_options: paymentOptions(settings),
    payments_total: paid,
    payments_cover_total: purchase.lines.length > 0 && amountDue * directionOf(purchase) <= 0 ? 1 : 0,
    amountDue
  }
}

const supplierFields = (supplier: PersonDocument) => ({
  supplier: supplierName(supplier),
  supplier_id: supplier.person_id,
  supplierGSTIN: supplier.gstin_number ?? '',
  supplier_email: supplier.email ?? '',
  supplier_phone: supplier.phone_number ?? '',
  supplier_isCreditAllowed: supplier.allow_credit === 'Allow',
  supplier_credit_limit: Number(supplier.credit_limit) || 0
})

/** What the sale comes to: discounts, totals, how it was paid. */
import { switchedOn, text, withAllDecimals, wordsOf, type LabelledValue, type Receipt } from './receipt'
import { roundOffOf, totalTaxOf } from './saleTotals'

export interface SummaryRow extends LabelledValue {
  /** The total, which the customer looks for. */
  isTotal?: boolean
  /** Too long for the column of figures. */
  isSentence?: boolean
}

/** `words`: the total in words, as the receipt kit worked it out. */
export function summaryRows(receipt: Receipt, words = ''): SummaryRow[] {
  const { invoice, sale, settings, figure } = receipt
  const roundOff = roundOffOf(sale, settings)
  return [
    ...discountRows(receipt),
    ...switchedOn<SummaryRow>([
      { isShown: invoice.showTotalTax, label: 'Total Tax: ', value: figure(totalTaxOf(sale)) },
      { isShown: invoice.showTaxableAmt, label: 'Taxable Amount: ', value: figure(sale.discounted_subtotal) },
      ...Object.entries(sale.charges ?? {}).map(([name, amount]) => ({
        isShown: amount,
        label: `${name}: `,
        value: figure(amount)
      })),
      { isShown: invoice.showInvoiceTotal && roundOff, label: 'Round Off: ', value: figure(roundOff) },
      { isShown: invoice.showInvoiceTotal, label: 'Invoice Total: ', value: figure(sale.total), isTotal: true },
      {
        isShown: invoice.showAmountInWord,
        label: wordsOf(receipt)('Invoice Total in words: ', 'Total (words): '),
        value: `${words}Only`,
        isSentence: true
      }
    ]),
    ...paymentRows(receipt)
  ]
}

function discountRows(receipt: Receipt): SummaryRow[] {
  const { invoice, sale, settings, figure } = receipt
  const { discount = 0, globalDiscountInfo } = sale
  const { amt = 0, percent = 0 } = globalDiscountInfo ?? {}
  // Returned goods take their discount back.
  const sign = discount < 0 ? '' : '- '
  const off = (amount: number, format: typeof withAllDecimals = figure) =>
    `${sign}${settings.currencySymbol?.value ?? ''} ${format(Math.abs(amount), receipt)}`
  return switchedOn<SummaryRow>([
    {
      isShown: invoice.showSummaryDiscount && globalDiscountInfo && Math.abs(discount) > Math.abs(amt),
      label: 'Discount: ',
      value: off(discount - amt)
    },
    {
      isShown: invoice.showSpotDiscountPerc && percent,
      label: 'On-Bill Discount %: ',
      value: `${sign}${figure(percent)} %`
    },
    { isShown: invoice.showSpotDiscountAmt && amt, label: 'On-Bill Discount: ', value: off(amt) },
    {
      isShown: invoice.showSummaryDiscount && discount,
      label: 'Total Discount: ',
      value: off(discount, withAllDecimals)
    }
  ])
}

function paymentRows({ invoice, sale, figure }: Receipt): SummaryRow[] {
  const payments = invoice.showPayments ? (sale.payments ?? []) : []
  return switchedOn<SummaryRow>([
    { isShown: sale.cheQueNo, label: 'Cheque No.', value: text(sale.cheQueNo) },
    ...payments.map(({ payment_type, payment_amount }) => ({
      isShown: true,
      label: `By ${payment_type}: `,
      value: figure(payment_amount)
    })),
    { isShown: sale.cur_giftcard_value, label: 'Gift Card Balance: ', value: figure(sale.cur_giftcard_value) },
    { isShown: invoice.showChangeDue, label: 'Change Due: ', value: figure(Math.max(0, sale.amount_change ?? 0)) }
  ])
}

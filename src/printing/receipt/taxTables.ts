/** The taxes of a sale: broken up in one of four ways, and as one row with the taxable amount. */
import { percentText } from '../../common/numbers/money'
import { withAllDecimals, wordsOf, type Receipt, type Table } from './receipt'
import type { RateAmount, ReceiptSale, TaxAmounts } from './receiptSale'
import { rateAndAmount, totalTaxOf } from './saleTotals'

type TaxEntries = NonNullable<ReceiptSale['hsnTaxes']>

export const hasTaxes = ({ sale }: Receipt) => Object.keys(sale.taxes ?? {}).length > 0

export function taxBreakup(receipt: Receipt): Table | undefined {
  const { invoice, sale, figure } = receipt
  if (!invoice.showTaxBreakings) return undefined
  const amounts = (taxes: TaxAmounts = {}): Table => ({
    rows: Object.entries(taxes).map(([name, amount]) => [name, figure(amount)])
  })
  switch (invoice.taxDisplayType) {
    case 'byName':
      return hasTaxes(receipt) ? amounts(sale.taxes) : undefined
    case 'byTax':
      return hasTaxes(receipt) ? amounts(sale.taxesWithPercents) : undefined
    case 'detailed':
      return tableByTaxName('GST % ', sale.taxDetailed, receipt)
    case 'hsn':
      return tableByTaxName('HSN ', sale.hsnTaxes, receipt)
    default:
      return undefined
  }
}

function tableByTaxName(
  heading: string,
  entries: TaxEntries | undefined,
  { sale, settings, figure }: Receipt
): Table | undefined {
  if (!entries || !sale.taxNames) return undefined
  const names = Object.keys(sale.taxNames)
  const cell = (tax: RateAmount | number | undefined) => {
    if (typeof tax !== 'object') return figure(tax)
    const { percentage, amount } = rateAndAmount(tax)
    return percentage === undefined ? '' : `${figure(amount)} (${percentText(percentage, settings)})`
  }
  return {
    headings: [heading, ...names, 'Taxable'],
    rows: Object.entries(entries)
      .sort(([one], [other]) => one.localeCompare(other, 'en', { numeric: true }))
      .map(([key, entry]) => [key, ...names.map(name => cell(entry[name])), figure(entry.taxable)])
  }
}

export function taxGrid(receipt: Receipt): Table | undefined {
  const { invoice, sale, settings, figure } = receipt
  if (!invoice.showTaxBreakings || !invoice.showDefaultTaxBreak || !hasTaxes(receipt)) return undefined
  const words = wordsOf(receipt)
  const taxes = Object.entries(sale.taxes ?? {})
  const { discount = 0 } = sale
  const off = `${discount > 0 ? '-' : ''}${settings.currencySymbol?.value ?? ''}${withAllDecimals(Math.abs(discount), receipt)}`
  return {
    headings: [
      words('Taxable Amt.', 'Txbl Amt'),
      ...taxes.map(([name]) => name),
      words('Total Tax', 'Tot Tax'),
      words('Total Discount', 'Tot Disc.')
    ],
    rows: [
      [figure(sale.discounted_subtotal), ...taxes.map(([, amount]) => figure(amount)), figure(totalTaxOf(sale)), off]
    ]
  }
}

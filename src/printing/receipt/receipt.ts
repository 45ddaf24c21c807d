import dayjs from 'dayjs'
import { moneyText } from '../../common/numbers/money'
import type { InvoiceSettings } from '../../settings/settingsDocument'
import type { ShopOnPaper } from '../paper/shopOnPaper'
import type { ReceiptSale } from './receiptSale'

/** All that the texts of a receipt are worked out from. */
export interface Receipt extends ShopOnPaper {
  sale: ReceiptSale
  invoice: InvoiceSettings
  /** The edition: shops and restaurants name some things differently. */
  appType?: string
}

export function receiptOf(sale: ReceiptSale, shop: ShopOnPaper): Receipt {
  const { appType, invoiceSettings: invoice = {} } = shop.settings
  return { ...shop, sale, invoice, appType }
}

/** A line of the receipt: what is written before the value, and the value. */
export interface LabelledValue {
  label: string
  value: string
}

export interface Table {
  headings?: string[]
  rows: string[][]
}

/** The invoice settings choose between long and short words. */
export const wordsOf =
  ({ invoice }: Receipt) =>
  (long: string, short: string) =>
    invoice.shortWord ? short : long

export const text = (value: string | number | null | undefined) => String(value ?? '')

/** What the settings switch on. */
export function switchedOn<Entry extends object>(entries: (Entry & { isShown: unknown })[]): Entry[] {
  return entries.filter(({ isShown }) => isShown)
}

/** What is no date is shown as it stands. */
export function printedDate(value: string | number | Date | null | undefined, pattern: string): string {
  if (!value) return ''
  const date = dayjs(value)
  return date.isValid() ? date.format(pattern) : String(value)
}

/** "1,234.50": with the shop's decimals, also where they are 0. */
export const withAllDecimals = (amount: number, { settings }: Receipt) =>
  moneyText(amount, { thousandsSeparator: { value: ',' }, ...settings })

/**
 * The receipt kit: what the receipt shows besides the sale and the settings themselves. Screens
 * install it each time, right before they open "Common/receipt" over themselves.
 */
import type { Services } from '../../core/services'
import type { InvoiceSettings } from '../../settings/settingsDocument'
import { amountInWords } from './amountInWords'
import { itemColumnCount } from './itemColumnCount'
import { formatNewLines } from './notes'
import { saleOfReceipt, type ShowsSale } from './receiptHost'
import type { RateAmount, ReceiptSale } from './receiptSale'
import { receiptStyles, type ReceiptStyles } from './receiptStyles'
import { rateAndAmount, sumOfTaxes } from './saleTotals'

export interface ReceiptKit extends ReceiptStyles {
  /** The receipt shows a filling of fuel in place of items. */
  fuelReceipt: boolean
  /** Value columns of the item table. */
  tdCount: number
  /** The sale's total, with a blank at its end. */
  amountInWords?: string
  /** @unused */
  convertNumberToWords(amount: number | string): string
  /** @unused Markup with a line break for each separator; to be shown sanitised only. */
  formatNewLines(text: string | undefined, separator?: string): string
  /** @unused True when the list has no tax of that name. The receipt takes its taxes from `taxTables.ts`. */
  checkIfTaxExist(taxName: string, taxes: readonly { name: string }[]): boolean
  /** @unused */
  getValue(entry: RateAmount | undefined): { percentage?: string; amount?: number }
  /** @unused */
  getTotalTax(): number
}

export interface ReceiptCommon {
  /** The screen must hold the sale already. */
  receiptCommonFunc(screen: ShowsSale & Partial<ReceiptKit>): void
}

export function receiptCommon({ appState, loggerSvc }: Services): ReceiptCommon {
  return {
    receiptCommonFunc(screen) {
      const invoice = appState.mergedConfigurationsData?.invoiceSettings ?? {}
      const kit: ReceiptKit = {
        ...receiptKit(invoice, saleOfReceipt(screen) ?? {}, appState.appType === 'petrolbunk'),
        getTotalTax() {
          const shown = saleOfReceipt(screen)
          if (!shown) loggerSvc.error('Need to fix!!! No sale to add up taxes of')
          return sumOfTaxes(shown)
        }
      }
      Object.assign(screen, kit)
    }
  }
}

/** Print pages, which have no services, take the kit from here. */
export function receiptKit(invoice: InvoiceSettings, sale: ReceiptSale, fuelReceipt: boolean): ReceiptKit {
  return {
    ...receiptStyles(invoice),
    fuelReceipt,
    tdCount: itemColumnCount(invoice, sale),
    amountInWords: fuelReceipt ? undefined : amountInWords(sale.total),
    convertNumberToWords: amountInWords,
    formatNewLines,
    checkIfTaxExist: (taxName, taxes) => !taxes.some(({ name }) => name === taxName),
    getValue: rateAndAmount,
    getTotalTax: () => sumOfTaxes(sale)
  }
}

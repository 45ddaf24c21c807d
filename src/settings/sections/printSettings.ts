/** What is printed besides the layout of invoices: KOTs, return receipts, numbers of invoices. */
import type { BarcodeSettings } from './barcodeSettings'
import type { InvoiceSettings } from './invoiceSettings'
import type { TypedNumber } from './setting'

export interface KotPrinterSettings {
  /** `false`: no KOT is printed. */
  enablePrint?: boolean
  kotCopy?: TypedNumber
  /** Together with the receipt of a sale. */
  printKOTByDefault?: boolean
  /** The first profile that holds an item's category gives the printer of its KOT. */
  categoryProfiles?: { categories: number[]; printer: string }[]
  /** For categories in no profile. */
  printerName?: string
}

/** What the return receipt shows of each line. */
export interface PaperReceipt {
  hsn_display?: boolean
  discount_display?: boolean
  varients_display?: boolean
  serialNo_display?: boolean
  imei_display?: boolean
  tax_display?: boolean
}

/** A run of invoice numbers; the shop begins a new one when its numbers start again. */
export interface InvoiceCheckpoint {
  /** Names the run, and is the time of its start in milliseconds. The first run is 1. */
  value: number
  /** Before the numbers of sales. */
  prefix?: string
  sReturnPrefix?: string
}

export interface PrintSections {
  invoiceSettings?: InvoiceSettings
  kotPrinter?: KotPrinterSettings
  paperReceipt?: PaperReceipt
  barcode?: BarcodeSettings
  /** Phones print through the device's own print service. */
  cloudPrintOnMobile?: boolean
  /** Switches of the plain invoice, which no shop's document has so far. */
  show_total_discount?: boolean
  receipt_show_taxes?: boolean
  tax_included?: boolean
  /** What the HSN code is called, by app type. */
  HSN?: Record<string, string>

  /** The first run, with the prefixes of purchases and their returns. */
  invoiceDefaultCheckpoint?: Omit<InvoiceCheckpoint, 'value'> & { recPrefix?: string; recReturnPrefix?: string }
  /** The runs after the first, oldest first. */
  invoiceCheckpointValue?: InvoiceCheckpoint[]
  /** `value` of the run in force. */
  invoiceCurrentCheckpoint?: TypedNumber
}

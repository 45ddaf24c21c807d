/** The paper that the invoice settings are made for. Lengths are millimetres. */
import type { InvoiceSettings, TypedNumber } from '../../settings/settingsDocument'

export interface Paper {
  width: number
  /** A roll has none: it is cut below the receipt. */
  height?: number
  /** Printers can't print on the edge of a sheet. */
  margin: number
}

const A4 = { short: 210, long: 297 }
const SHEET_MARGIN = 10
/** Receipt printers take rolls of 58, 80 and at most 112 mm. */
const WIDEST_ROLL = 112
const USUAL_ROLL = 80

export function paperOf(invoice: InvoiceSettings = {}): Paper {
  const width = receiptWidth(invoice)
  if (width && width <= WIDEST_ROLL) return { width, margin: 0 }
  const margin = invoice.disablePrinterMargin ? 0 : SHEET_MARGIN
  return invoice.landscape ? { width: A4.long, height: A4.short, margin } : { width: A4.short, height: A4.long, margin }
}

/** Kitchens print on rolls, also where invoices are on sheets. */
export function rollOf(invoice?: InvoiceSettings): Paper {
  const paper = paperOf(invoice)
  return paper.height ? { width: USUAL_ROLL, margin: 0 } : paper
}

/** With everything around the text; 0 when the settings leave the width open. */
function receiptWidth({ bodyWidthPerc, bodyMarginLeft, bodyMarginRight, padding }: InvoiceSettings): number {
  const textWidth = length(bodyWidthPerc)
  return textWidth && textWidth + length(bodyMarginLeft) + length(bodyMarginRight) + 2 * length(padding)
}

const length = (value?: TypedNumber) => Number(value) || 0

/** The paper that the invoice settings are made for. Lengths are millimetres. */
import type { InvoiceSettings, TypedNumber } from '../../settings/settingsDocument'

export interface Paper {
  width: number
  /** A roll has none: it is cut below the receipt. */
  height?: number
  /** Printers can't print on the edge of a sheet. */
  margin: number
}

export interface SheetSize {
  width: number
  height: number
}

declare global {
  /** What the printer holds that a print page is drawn for, from the desktop shell. */
  var printerPaper: SheetSize | undefined
}

const A4: SheetSize = { width: 210, height: 297 }
const SHEET_MARGIN = 10
/** Receipt printers take rolls of 58, 80 and at most 112 mm. */
const WIDEST_ROLL = 112
const USUAL_ROLL = 80

/** Settings that leave the width open take the printer's paper. */
export function paperOf(invoice: InvoiceSettings = {}): Paper {
  const { printerPaper = A4 } = globalThis
  const width = receiptWidth(invoice) || printerPaper.width
  if (width <= WIDEST_ROLL) return { width, margin: 0 }
  const sheet = printerPaper.width > WIDEST_ROLL ? printerPaper : A4
  const margin = invoice.disablePrinterMargin ? 0 : SHEET_MARGIN
  return invoice.landscape ? { width: sheet.height, height: sheet.width, margin } : { ...sheet, margin }
}

/** Kitchens print on rolls, also where invoices are on sheets, unless their printer is known to hold sheets. */
export function ticketPaperOf(invoice?: InvoiceSettings): Paper {
  const paper = paperOf(invoice)
  if (!paper.height) return paper
  return globalThis.printerPaper ? paperOf() : { width: USUAL_ROLL, margin: 0 }
}

/** With everything around the text; 0 when the settings leave the width open. */
function receiptWidth({ bodyWidthPerc, bodyMarginLeft, bodyMarginRight, padding }: InvoiceSettings): number {
  const textWidth = length(bodyWidthPerc)
  return textWidth && textWidth + length(bodyMarginLeft) + length(bodyMarginRight) + 2 * length(padding)
}

const length = (value?: TypedNumber) => Number(value) || 0

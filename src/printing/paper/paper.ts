/** The paper that the invoice settings are made for. Lengths are millimetres. */
import type { InvoiceSettings, TypedNumber } from '../../settings/settingsDocument'

export interface Paper {
  width: number
  /** A roll has none: it is cut below the receipt. */
  height?: number
  /** Those of a roll whose driver takes no others, the shortest first. */
  lengths?: number[]
  /** Printers can't print on the edge of a sheet. */
  margin: number
  /** Neither the settings nor a printer name it, so a browser's print dialog may hold another. */
  isAssumed?: boolean
}

export interface SheetSize {
  width: number
  height: number
}

export interface PrinterPaper extends SheetSize, Pick<Paper, 'lengths'> {}

const A4: PrinterPaper = { width: 210, height: 297 }
const SHEET_MARGIN = 10
/** Receipt printers take rolls of 58, 80 and at most 112 mm. */
const WIDEST_ROLL = 112
export const USUAL_ROLL = 80

/** Settings that leave the width open take the printer's paper, where it is known. */
export function paperOf(invoice: InvoiceSettings = {}, known?: PrinterPaper): Paper {
  const printerPaper = known ?? A4
  const ownWidth = receiptWidth(invoice)
  const width = ownWidth || printerPaper.width
  if (width <= WIDEST_ROLL) return { width, margin: 0, lengths: printerPaper.lengths }
  const sheet = printerPaper.width > WIDEST_ROLL ? printerPaper : A4
  const margin = invoice.disablePrinterMargin ? 0 : SHEET_MARGIN
  if (invoice.landscape) return { width: sheet.height, height: sheet.width, margin }
  return ownWidth || known ? { ...sheet, margin } : { ...sheet, margin, isAssumed: true }
}

/** Kitchens print on rolls, also where invoices are on sheets, unless their printer is known to hold sheets. */
export function ticketPaperOf(invoice?: InvoiceSettings, known?: PrinterPaper): Paper {
  const paper = paperOf(invoice, known)
  if (!paper.height) return paper
  return known ? paperOf({}, known) : { width: USUAL_ROLL, margin: 0 }
}

/** With everything around the text; 0 when the settings leave the width open. */
function receiptWidth({ bodyWidthPerc, bodyMarginLeft, bodyMarginRight, padding }: InvoiceSettings): number {
  const textWidth = length(bodyWidthPerc)
  return textWidth && textWidth + length(bodyMarginLeft) + length(bodyMarginRight) + 2 * length(padding)
}

/** How long the paper has to be for a slip. What is too long for the driver goes on on the next piece. */
export function lengthFor({ height, lengths }: Paper, slipLength: number): number {
  return height ?? lengths?.find(length => length >= slipLength) ?? lengths?.at(-1) ?? slipLength
}

const length = (value?: TypedNumber) => Number(value) || 0

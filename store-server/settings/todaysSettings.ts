/** A shop that exists gets what a newer version of this program has mended in the settings of a new one. */
import type { AppType } from '../appTypes'
import { isRecord } from '../fields'
import { defaultSettings, type SettingsDocument } from './defaultSettings'
import { followOwner } from './followOwner'

/** No screen changes these, so their values are the program's. What names printers and papers is the shop's all the same. */
const PROGRAM_SECTIONS = [
  'serverPrinter',
  'ReceiptData',
  'paperReceipt',
  'softReceipt',
  'taxDisplayInReceipt',
  'HSN',
  'itemType',
  'imeiCount',
  'creditPaymentTerms',
  'terminalConfigs'
] as const

/** Of the receipt's settings: those with a screen, and what fits the shop's printers. */
const OWNERS_RECEIPT_SETTINGS = [
  'salesPrinter',
  'kotPrinter',
  'receiptCopy',
  'landscape',
  'disablePrinterMargin',
  'bodyWidthPerc',
  'fontFamily',
  'bodyFontWeight',
  'headFontSize',
  'titleFontSize',
  'midFontSize',
  'companyNameFontSize',
  'footNoteFontSize',
  'listFontWeight'
] as const

export function todaysSettings(stored: SettingsDocument, appType: AppType): SettingsDocument {
  const today = defaultSettings(stored.locationName.value, appType)
  const filled = withMissing(stored, today)
  return followOwner({
    ...filled,
    ...pick(today, PROGRAM_SECTIONS),
    invoiceSettings: { ...today.invoiceSettings, ...pick(filled.invoiceSettings, OWNERS_RECEIPT_SETTINGS) }
  })
}

function withMissing<Section extends object>(stored: Section, today: object): Section {
  const present = new Map<string, unknown>(Object.entries(stored))
  const filled = Object.entries(today).map(([name, value]: [string, unknown]) => {
    const own = present.get(name)
    return [name, isRecord(own) && isRecord(value) ? withMissing(own, value) : (own ?? value)]
  })
  return { ...stored, ...(Object.fromEntries(filled) as Section) }
}

const pick = <Whole extends object, Name extends keyof Whole>(whole: Whole, names: readonly Name[]) =>
  Object.fromEntries(names.map(name => [name, whole[name]])) as Pick<Whole, Name>

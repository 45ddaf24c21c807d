/**
 * Which KOT printer prints the items of which category. A key names the profile and its
 * printer, "0@@@@Kitchen", so that two profiles with one printer make two KOTs.
 */
import type { Services } from '../../core/services'
import { knownSettings } from '../knownSettings'

export interface KotPrinters {
  /** @unused */
  getKOTPrinterByCategoryId(categoryId?: number): string
  getKOTProfilePrinterNameFromPrinterObj(key: string): string
  /** The lines by the key of their printer, in the order of their first lines. */
  getUniqueCategoriesByItemList<Line extends { categoryId?: number }>(lines: readonly Line[]): Record<string, Line[]>
  isPrintKOTWithReceipt(): boolean
}

const SEPARATOR = '@@@@'

export function kotPrinters(services: Services): KotPrinters {
  const settings = () => knownSettings(services)?.kotPrinter ?? {}

  function getKOTPrinterByCategoryId(categoryId = NaN): string {
    const { categoryProfiles = [], printerName = '' } = settings()
    const position = categoryProfiles.findIndex(({ categories }) => categories.includes(categoryId))
    return position < 0 ? SEPARATOR + printerName : position + SEPARATOR + categoryProfiles[position].printer
  }

  return {
    getKOTPrinterByCategoryId,
    getKOTProfilePrinterNameFromPrinterObj: key => key.split(SEPARATOR)[1] ?? '',
    getUniqueCategoriesByItemList<Line extends { categoryId?: number }>(lines: readonly Line[]) {
      const groups: Record<string, Line[]> = {}
      for (const line of lines) (groups[getKOTPrinterByCategoryId(line.categoryId)] ??= []).push(line)
      return groups
    },
    isPrintKOTWithReceipt: () => Boolean(settings().printKOTByDefault)
  }
}

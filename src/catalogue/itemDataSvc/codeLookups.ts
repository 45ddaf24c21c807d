/** Finds items by a whole code, scanned or typed. */
import type { Services } from '../../core/services'
import type { ItemCollection, ListedItem } from '../itemRecords'
import { hasItemCode, withoutZeros } from './searchText'

type Code = number | string

export interface CodeLookups {
  /** By their barcode; how exactly it must match is the shop's choice. */
  getItemByBarcodeNew(barcode: Code): ListedItem[]
  /** By the number that the barcode is: scanners leave out or add zeros in front. */
  getItemByBarcodeNumber(barcode: Code): ListedItem | undefined
  getItemByItemCode(itemCode: Code): ListedItem | undefined
  /** True when another item has this code. */
  validateUniqueItemCode(itemCode: Code | undefined, itemId?: Code): boolean
}

const COMPARED_AS: Record<string, (barcode: string) => string> = {
  'Ignore Case': barcode => barcode.toLowerCase(),
  'Ignore Outer Spaces': barcode => barcode.trim(),
  'Ignore Outer Spaces And Case': barcode => barcode.trim().toLowerCase()
}

export function codeLookups({ appState }: Services, items: ItemCollection): CodeLookups {
  const withBarcode = (barcode: Code, comparedAs: (barcode: string) => string) => {
    const wanted = comparedAs(String(barcode))
    return wanted ? items.list.filter(({ item_number = '' }) => comparedAs(String(item_number)) === wanted) : []
  }

  return {
    getItemByBarcodeNew: barcode =>
      withBarcode(
        barcode,
        COMPARED_AS[appState.mergedConfigurationsData?.salesConfig?.barcodeMatchType ?? ''] ?? String
      ),
    getItemByBarcodeNumber: barcode =>
      /^\d+$/.test(String(barcode)) ? withBarcode(barcode, withoutZeros)[0] : undefined,
    getItemByItemCode: itemCode => items.list.find(item => hasItemCode(item, itemCode)),
    validateUniqueItemCode: (itemCode, itemId) =>
      items.list.some(item => hasItemCode(item, itemCode) && String(item.id) !== String(itemId))
  }
}

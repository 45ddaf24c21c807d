/** What a typed or scanned text finds: a part of a name or barcode, or a whole item code. */
import type { ListedItem, ShortItem } from '../itemRecords'

const barcodesOf = ({ item_number, batches }: ShortItem) => [
  item_number,
  ...Object.values(batches).map(({ barcode }) => barcode)
]

/**
 * The name and, a line each, the barcodes, in lower case. Made once an item, so that a search
 * of the whole catalogue costs one look into a text for nearly every item.
 */
export function searchTextOf(item: ShortItem): string {
  const barcodes = new Set(barcodesOf(item).filter(Boolean))
  return [String(item.name ?? '').replaceAll('\n', ' '), ...barcodes].join('\n').toLowerCase()
}

/** The whole code, in capitals or not: a hand may have typed it. */
const hasBarcode = ({ searchText }: ListedItem, code: string) => `${searchText}\n`.includes(`\n${code.toLowerCase()}\n`)

export const withoutZeros = (code: number | string) => String(code).replace(/^0+/, '')

/** One barcode has 12 or 13 digits: scanners leave out or add zeros in front. A shop's own short codes may differ in them. */
const hasBarcodeNumber = (item: ListedItem, code: string) =>
  /^\d{8,}$/.test(code) && barcodesOf(item).some(barcode => barcode && withoutZeros(barcode) === withoutZeros(code))

/** Codes compare whole and with their case, numbers like their digits. */
export const hasItemCode = ({ uniqueItemCode }: ShortItem, code: number | string = '') =>
  code !== '' && String(uniqueItemCode ?? '') === String(code)

const hasExactBarcode = (item: ShortItem, code: string) => barcodesOf(item).some(barcode => String(barcode) === code)

/**
 * The ways to have a whole code. One that comes first is meant, whatever the others find. With strict matching a barcode
 * must be exactly what was typed or scanned.
 */
export const waysToHaveCode = (isStrict: boolean) =>
  isStrict ? [hasExactBarcode, hasItemCode] : [hasBarcode, hasItemCode, hasBarcodeNumber]

/** Whatever the text finds has this in its search text or its item code. */
export const firstWordOf = (typed: string) => typed.toLowerCase().split(' ', 1)[0]

/**
 * In a name, the first blank stands for any text: "red apple" finds "Red Delicious Apple".
 * With strict matching a barcode must be exactly what was typed.
 */
export function textMatcher(typed: string, isStrict: boolean): (item: ListedItem) => boolean {
  const text = typed.toLowerCase()
  const first = firstWordOf(typed)
  const rest = text.slice(first.length + 1)
  const isBarcode = isStrict
    ? (item: ListedItem) => hasExactBarcode(item, typed)
    : (item: ListedItem) => item.searchText.includes(text)

  return item => {
    const { searchText } = item
    const start = searchText.indexOf(first)
    const end = start < 0 ? -1 : searchText.indexOf(rest, start + first.length)
    if (end < 0) return hasItemCode(item, typed)
    const isInName = searchText.lastIndexOf('\n', end - 1) < 0
    return isInName || isBarcode(item) || hasItemCode(item, typed)
  }
}

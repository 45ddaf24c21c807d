/** What a typed or scanned text finds: a part of a name or barcode, or a whole item code. */
import type { ListedItem, ShortItem } from '../itemRecords'

const barcodesOf = ({ item_number, batches }: ShortItem) => [item_number, ...Object.values(batches).map(({ barcode }) => barcode)]

/**
 * The name and, a line each, the barcodes, in lower case. Made once an item, so that a search
 * of the whole catalogue costs one text comparison an item.
 */
export function searchTextOf(item: ShortItem): string {
  const barcodes = new Set(barcodesOf(item).filter(Boolean))
  return [String(item.name ?? '').replaceAll('\n', ' '), ...barcodes].join('\n').toLowerCase()
}

/** With strict matching a barcode must be exactly the text. */
export function textMatcher(typed: string, isStrict: boolean): (item: ListedItem) => boolean {
  const text = typed.toLowerCase()
  const isCode = ({ uniqueItemCode }: ListedItem) => uniqueItemCode !== undefined && String(uniqueItemCode) === typed
  const isInName = namePattern(text)
  if (isStrict) return item => isInName(item) || isCode(item) || barcodesOf(item).some(barcode => String(barcode) === typed)
  if (!text.includes(' ')) return item => item.searchText.includes(text) || isCode(item)
  return item => isInName(item) || isCode(item) || item.searchText.includes(text)
}

/** The first blank stands for any text: "red apple" finds "Red Delicious Apple". */
function namePattern(text: string): (item: ListedItem) => boolean {
  const blank = text.indexOf(' ')
  const [first, rest] = blank < 0 ? [text, ''] : [text.slice(0, blank), text.slice(blank + 1)]
  return ({ searchText }) => {
    const start = searchText.indexOf(first)
    const end = start < 0 ? -1 : searchText.indexOf(rest, start + first.length)
    return end > 0 && searchText.lastIndexOf('\n', end - 1) < 0
  }
}

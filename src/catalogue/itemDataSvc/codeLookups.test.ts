/*
 * Runs the code lookups on three items, two of whose barcodes differ only in case and outer
 * spaces. The first test sets the shop's match type on the shared services before it looks
 * anything up; the others don't depend on that setting.
 */
import { expect, it } from 'vitest'
import type { SalesConfig } from '../../settings/sections/salesSettings'
import { catalogueWith, itemDocument } from '../../../test/harness/smallCatalogue'

const { services } = catalogueWith(
  itemDocument(1, { item_number: 'Ab1', uniqueItemCode: 'Ab7' }),
  itemDocument(2, { item_number: ' ab1 ' }),
  itemDocument(3, { item_number: '0890', uniqueItemCode: '' })
)
const { itemDataSvc } = services

// Exact has no entry among the comparisons, so it compares plain text, as a missing setting does.
// The barcode " ab1 " equals Ab1 only once it is both trimmed and put in lower case.
it.each<[SalesConfig['barcodeMatchType'], number[]]>([
  ['Exact', [1]],
  [undefined, [1]],
  ['Ignore Case', [1]],
  ['Ignore Outer Spaces', [1]],
  ['Ignore Outer Spaces And Case', [1, 2]]
])('with "%s" the barcode Ab1 belongs to the items %j', (barcodeMatchType, ids) => {
  services.appState.mergedConfigurationsData = { salesConfig: { barcodeMatchType } }
  expect(itemDataSvc.getItemByBarcodeNew('Ab1').map(({ id }) => id)).toEqual(ids)
  expect(itemDataSvc.getItemByBarcodeNew('')).toEqual([])
})

it('finds a barcode by its number', () => {
  expect(['890', '00890', '89', 'Ab1', ''].map(barcode => itemDataSvc.getItemByBarcodeNumber(barcode)?.id)).toEqual([
    3,
    3,
    undefined,
    undefined,
    undefined
  ])
})

it('knows the item of a code, and whether another item has it', () => {
  expect(['Ab7', 'ab7', ''].map(code => itemDataSvc.getItemByItemCode(code)?.id)).toEqual([1, undefined, undefined])
  // An item's own code doesn't count against it, so Ab7 is taken for item 2 but not for item 1.
  // Without an id no item is left out.
  const answers = [['Ab7', 2], ['Ab7', 1], ['ab7', 2], ['', 1], [undefined, 1], ['undefined', 1], ['Ab7']] as const
  expect(answers.map(([code, id]) => itemDataSvc.validateUniqueItemCode(code, id))).toEqual([
    true,
    false,
    false,
    false,
    false,
    false,
    true
  ])
})

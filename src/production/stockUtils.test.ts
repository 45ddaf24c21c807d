import { expect, it } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'

const item = { _id: 'item_7', baseUnitId: 2, name: 'Rice', skuName: 'of the item', unitId: 9 }
const stockOf = (held: number[]) => ({
  batches: held.map((quantity, place) => ({ stockKey: 'abcd'[place], quantity }))
})

function spread(held: number[], quantity: number, mayOverdraw = true): string {
  const picks = createTestServices().stockUtils.getBatchesList(
    item,
    stockOf(held),
    quantity,
    mayOverdraw,
    [],
    ['stockKey']
  )
  return picks.map(pick => `${pick.stockKey}:${pick.quantity}`).join(' ')
}

it.each([
  [[], 0, ''],
  [[1, 0, 8, 20], 12, 'a:1 c:8 d:3'],
  [[1, 0, 8, 20], 40, 'a:1 c:8 d:31'],
  [[1, 8, 20], 9, 'a:1 b:8'],
  [[5, 0], 8, 'a:5 b:3'],
  [[-2, 0], 8, 'b:8'],
  [[0, 5, 5], -2, 'b:-2']
])('batches holding %j give %d as "%s"', (held, quantity, picks) => expect(spread(held, quantity)).toBe(picks))

it('fails where the rest has no place', () => {
  const text = 'updateStockAfterWastage: Not expected to come here. <item_7>'
  expect(() => spread([1, 8], 40, false)).toThrow(text)
  expect(() => spread([], 1)).toThrow(text)
})

it('copies the listed fields, the batch’s over the item’s, and always has the base unit', () => {
  const batch = { stockKey: 'a', quantity: 3, skuName: 'of the batch' }
  const { fillBatchData } = createTestServices().stockUtils
  expect(fillBatchData(item, batch, 5, false, ['name', 'skuName', 'unitId'], ['skuName', 'batchId'])).toStrictEqual({
    name: 'Rice',
    skuName: 'of the batch',
    unitId: 2,
    quantity: 3
  })
})

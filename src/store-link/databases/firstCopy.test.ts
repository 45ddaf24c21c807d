/*
 * Reads the whole first copy from a database in memory and checks that no id is lost or doubled
 * and that the types come in selling order.
 */
import { expect, it } from 'vitest'
import { memoryDatabases } from '../../../test/harness/memoryDatabases'
import { pagesOfFirstCopy } from './firstCopy'

it('gives every document once: master data, items beside their stock, customers, the past', async () => {
  const goods = Array.from({ length: 150 }, (_, number) => [`inventory_${number}`, `item_${number}`]).flat()
  // The bare id "item" sorts before "item_", so it comes with the master data.
  const ids = [
    'category_1',
    'customer_1',
    'item',
    'marker_a',
    'receiving_1',
    'sale',
    'saleReturn_1',
    'unit_1',
    ...goods
  ]
  const database = memoryDatabases().open('shop')
  await database.bulkDocs(ids.map(_id => ({ _id })))

  const copied: string[] = []
  for await (const page of pagesOfFirstCopy(database)) copied.push(...page.map(({ _id }) => _id))
  expect(copied.toSorted()).toEqual(ids.toSorted())
  // Keeps a type where it differs from the one before: item_1, item_2 count once.
  const types = copied.map(id => id.split('_')[0]).filter((type, place, all) => type !== all[place - 1])
  expect(types.join(' ')).toBe(
    'category item marker unit inventory item inventory item customer receiving sale saleReturn'
  )
})

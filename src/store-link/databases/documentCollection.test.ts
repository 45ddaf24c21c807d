/*
 * Checks the collection without a database: five units are put in, one change is made, and the
 * order of the list is compared with the expected numbers. Positions and lookup by id are checked
 * after each change, since a removal has to renumber what stands behind it. The last test shows
 * that changes reach a computed through raiseVersion, not through put.
 */
import { computed } from 'vue'
import { expect, it } from 'vitest'
import { documentCollection, type DocumentCollection } from './documentCollection'
import type { StoredDocument } from './storedDocument'

interface Named extends StoredDocument {
  name: string
}

const doc = (number: number, name = '') => ({ _id: `unit_${number}`, name })

function filled(amount: number): DocumentCollection<Named> {
  const collection = documentCollection<Named>()
  for (let number = 0; number < amount; number++) collection.put(doc(number))
  return collection
}

it.each<[string, (collection: DocumentCollection<Named>) => unknown, number[]]>([
  ['a new document goes to the end', units => units.put(doc(9)), [0, 1, 2, 3, 4, 9]],
  ['a changed document keeps its place', units => units.put(doc(1, 'new')), [0, 1, 2, 3, 4]],
  ['a removal closes the gap', units => units.remove('unit_2'), [0, 1, 3, 4]],
  ['removing the last moves nothing', units => units.remove('unit_4'), [0, 1, 2, 3]],
  ['removing what is not there changes nothing', units => units.remove('unit_7'), [0, 1, 2, 3, 4]],
  ['a removed document comes back at the end', units => (units.remove('unit_0'), units.put(doc(0))), [1, 2, 3, 4, 0]],
  ['nothing is left after clearing', units => units.clear(), []]
])('%s, and every element is found at its $index', (_what, change, expected) => {
  const units = filled(5)
  change(units)
  expect(units.list.map(unit => unit._id)).toEqual(expected.map(number => `unit_${number}`))
  units.list.forEach((unit, position) => {
    expect(unit.$index).toBe(position)
    expect(units.get(unit._id)).toBe(unit)
  })
})

it('gives a changed document a new element, so that a form keeps what it was opened with', () => {
  const units = filled(1)
  // Taken before the put, which builds a new object and leaves this one as it was.
  const [held] = units.list
  units.put(doc(0, 'Kilogram'))
  expect([held.name, units.list[0].name]).toEqual(['', 'Kilogram'])
})

it('runs what reads the list again once a batch', () => {
  const units = filled(1)
  let runs = 0
  const amount = computed(() => (runs++, units.list.length))
  expect(amount.value).toBe(1)
  units.put(doc(1))
  units.put(doc(2))
  // Still 1, though the array already holds three: the counter has not moved, so Vue returns the
  // cached value.
  expect(amount.value).toBe(1)
  units.raiseVersion()
  expect([amount.value, runs]).toEqual([3, 2])
})

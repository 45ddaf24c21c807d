import { expect, it } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'

const { dataUtilsSvc, utilsSvc } = createTestServices()

it.each([
  ['category_4', 'category', '4', 'category'],
  ['table_a_b', 'table', 'a_b', 'table'],
  ['timeStamp', '', 0, 'timeStamp'],
  ['_design/ui_data', '', 0, '_design/ui_data']
])('takes the document id "%s" apart', (id, configType, key, docType) => {
  expect([utilsSvc.getConfigType(id), utilsSvc.getId(id), dataUtilsSvc.getDocType(id)]).toEqual([
    configType,
    key,
    docType
  ])
})

it('adds an element once and removes the first of its kind', () => {
  const list = ['a', 'b', 'a']
  utilsSvc.push1(list, 'b')
  utilsSvc.pop1(list, 'a')
  utilsSvc.pop1(list, 'missing')
  expect(list).toEqual(['b', 'a'])
})

it('copies records deeply and gives other values back', () => {
  const record = { lines: [{ quantity: 1 }] }
  const copy = utilsSvc.clone(record)
  copy.lines[0].quantity = 2
  expect(record.lines[0].quantity).toBe(1)
  expect([utilsSvc.clone('text'), utilsSvc.clone(undefined), utilsSvc.clone(null)]).toEqual(['text', undefined, null])
})

import { expect, it, vi } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'
import type { InventoryDocument, ItemDocument } from './itemDocuments'
import { pricedBatch } from './pricedBatch'
import { sellingPriceOf } from './sellingPrice'

const PROFILES = [
  { id: 1, name: 'Default Profile' },
  { id: 2, name: 'Members', refId: 1, delta: 0, deltaPercent: -10 },
  { id: 3, name: 'Staff', refId: 2, delta: -5 },
  { id: 4, name: 'By mistake', refId: 4 }
]

it.each([
  [1, 152],
  [2, 136.8],
  [3, 131.8],
  [4, 152]
])('the profile %i in force shows the price that the store server will ask: %f', (pProfileId, price) => {
  const services = createTestServices()
  services.appState.mergedConfigurationsData = { salesConfig: { pProfileId } }
  vi.spyOn(services.AppSettingDataSvc, 'getPProfile').mockImplementation(
    id => PROFILES.find(profile => profile.id === id) as never
  )
  expect(sellingPriceOf(services, { pProfilesData: { 1: { sellingPrice: 152 } } })?.sellingPrice).toBe(price)
})

it.each([
  ['the newest that has stock', { old: 3, middle: 2, new: 0 }, 'middle'],
  ['the newest when all are sold out', { old: 0, middle: 0, new: 0 }, 'new']
])('an item has the price of the batch that is %s', (_name, quantities, stockKey) => {
  const names = Object.keys(quantities)
  const item = { info: {}, batches: Object.fromEntries(names.map(name => [name, { stockKey: name }])) }
  const stock = Object.fromEntries(Object.entries(quantities).map(([name, quantity]) => [name, { quantity }]))
  expect(pricedBatch(item as unknown as ItemDocument, { stock } as unknown as InventoryDocument)?.stockKey).toBe(
    stockKey
  )
})

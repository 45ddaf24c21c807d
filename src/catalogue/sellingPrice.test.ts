import { expect, it, vi } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'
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

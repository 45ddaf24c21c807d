import { expect, it } from 'vitest'
import { defaultSettings } from '../../settings/defaultSettings'
import type { Documents } from './saleLine'
import { sellingPrice } from './sellingPrice'

it('sells grams at their own price, and at that of a derived profile', async () => {
  const profile = { _id: 'pProfile_2', id: 2, name: 'Members', refId: 1, delta: 0, deltaPercent: -10 }
  const documents = { get: async (id: string) => (id === profile._id ? profile : undefined) } as Documents
  const settings = defaultSettings('Shop')
  const priceIn = async (pProfileId: number) => {
    settings.salesConfig.pProfileId = pProfileId
    return (await sellingPrice(documents, settings, { 1: { sellingPrice: 0.054, discountId: '' } })).price
  }
  expect([await priceIn(1), await priceIn(2)]).toEqual([0.054, 0.0486])
})

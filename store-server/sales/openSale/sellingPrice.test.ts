import { expect, it } from 'vitest'
import type { ProfilePrice } from '../../documents'
import { defaultSettings } from '../../settings/defaultSettings'
import type { Documents } from './saleLine'
import { sellingPrice } from './sellingPrice'

const profile = { _id: 'pProfile_2', id: 2, name: 'Members', refId: 1, delta: 0, deltaPercent: -10 }
const summer = { _id: 'discount_1', id: 1, name: 'Summer', discount: 20 }
const winter = { _id: 'discount_2', id: 2, name: 'Winter', discount: 30, deleted: 1 }

it.each<[string, ProfilePrice, number, { price: number; discount: number }]>([
  ['grams at their own price', { sellingPrice: 0.054, discountId: '' }, 1, { price: 0.054, discount: 0 }],
  ['at the price of a derived profile', { sellingPrice: 0.054, discountId: '' }, 2, { price: 0.0486, discount: 0 }],
  ['with its discount', { sellingPrice: 50, discountId: 1 }, 1, { price: 50, discount: 20 }],
  ['without a discount that was deleted', { sellingPrice: 50, discountId: 2 }, 1, { price: 50, discount: 0 }]
])('sells %s', async (_name, price, pProfileId, sold) => {
  const documents = {
    get: async (id: string) => [profile, summer, winter].find(({ _id }) => _id === id)
  } as Documents
  expect(await sellingPrice(documents, defaultSettings('Shop'), { 1: price }, pProfileId)).toMatchObject(sold)
})

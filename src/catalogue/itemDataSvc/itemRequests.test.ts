import { expect, it, vi } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'

async function sent(request: 'createItem' | 'updateItem', record: object, appType: 'retail' | 'restaurant' = 'retail') {
  const services = createTestServices()
  services.appState.appType = appType
  const api = vi.spyOn(services.itemsServerApis, `${request}Api`).mockResolvedValue({})
  await services.itemDataSvc[request](Object.freeze(record))
  return JSON.parse(JSON.stringify(api.mock.calls[0][0])) as object
}

it.each([
  ['retail', 'Prepared', { ItemType: '', isprepared: false, issellable: false, isbought: false, quantity: 7 }],
  ['restaurant', 'Prepared', { isprepared: true, issellable: true, isbought: false, quantity: 1, '1_quantity': 1 }],
  ['restaurant', 'Ingredient', { isprepared: false, issellable: false, isbought: true, '1_quantity': 7 }],
  ['restaurant', 'Liquor', { ItemType: 'Liquor', isprepared: false, issellable: true, isbought: true }]
] as const)('a %s shop sends the type %s as %o', async (appType, ItemType, flags) => {
  expect(await sent('createItem', { ItemType, quantity: 7 }, appType)).toMatchObject(flags)
})

it('mends what is null and leaves out what is absent', async () => {
  const nulls = { reorder_level: null, unit_price: null, quantity: null, is_serialized: null, description: null }
  expect(await sent('createItem', { ...nulls, item_id: 12, supplier_id: '', discount_expiry: 'soon' })).toEqual({
    ...{ reorder_level: 0, unit_price: 0, quantity: 1, '1_quantity': 1, is_serialized: '' },
    ...{ item_number: '', is_deleted: '', description: '', allow_alt_description: '', expiry_date: '' },
    ...{ ItemType: '', isprepared: false, issellable: false, isbought: false }
  })
})

it('an update keeps its number, and drops the loyalty that is switched off', async () => {
  const expiry_date = new Date(2027, 0, 31)
  const record = { isUpdate: true, item_id: 12, showLoyalty: false, loyaltyPerc: 5, itemNprice: '1', unit_price: 80 }
  expect(await sent('updateItem', { ...record, expiry_date })).toMatchObject({
    item_id: 12,
    loyaltyPerc: 0,
    unit_price: 0,
    discount_expiry: null,
    expiry_date: String(expiry_date)
  })
})

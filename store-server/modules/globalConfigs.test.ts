/*
 * Tests the calls for master data such as categories, taxes, units and price profiles. One table
 * takes several families through creating, updating and deleting; the other tests cover the rules
 * between entries: no deletion of what is in use, no two that look alike, no two taxes of one name
 * in a profile. The shop starts with an item and its category, and the tests share it, so entries
 * of earlier ones are still there in later ones.
 */
import { expect, it } from 'vitest'
import { SETTINGS_ID, type SettingsDocument } from '../settings/defaultSettings'
import { openTestShop } from '../../test/harness/testClient'

/**
 * Refers to category 7 and unit 1, which is what makes the deletion of that category fail below.
 */
const rice = {
  _id: 'item_1',
  item_id: 1,
  info: { name: 'Rice', categoryId: 7, baseUnitId: 1, unitsInfo: { 1: {} } },
  batches: {}
}
const grain = { _id: 'category_7', id: 7, name: 'Grain', description: '', subCat: [3] }
const shop = openTestShop({ data: { maindb: [rice, grain] } })

const stored = (id: string) => shop.server.databases.maindb.get<Record<string, unknown>>(id)

// Each row has the family's name in the address, the type in the document ids, and the fields to
// send.
it.each([
  ['Category', 'category', { name: 'Tea', description: 'Leaves', subCat: [] }],
  ['Tax', 'tax', { name: 'GST', percent: 5 }],
  ['PriceProfile', 'pProfile', { name: 'Wholesale', refId: 1, delta: 0, deltaPercent: -4 }],
  ['SubCategory', 'subCategory', { name: 'Green tea' }]
])('creates, updates and deletes: %s', async (family, type, fields) => {
  // Sub-categories are updated and deleted by POST, the other families by PUT and DELETE.
  const isSubCategory = family === 'SubCategory'
  const { id } = (await shop.call('post', `globalConfigs/create${family}`, fields)).body as { id: number }
  expect(await stored(`${type}_${id}`)).toMatchObject({ ...fields, id })

  // Clients send back the whole entry together with fields of their own screens. These two must
  // not reach the database.
  const held = { ...(await stored(`${type}_${id}`)), $index: 4, itemCount: 2 }
  await shop.call(isSubCategory ? 'post' : 'put', `globalConfigs/update${family}`, { ...held, name: 'Renamed' })
  const renamed = await stored(`${type}_${id}`)
  expect(renamed).toMatchObject({ ...fields, name: 'Renamed' })
  expect(renamed).not.toHaveProperty('$index')
  expect(renamed).not.toHaveProperty('itemCount')

  await shop.call(isSubCategory ? 'post' : 'delete', `globalConfigs/delete${family}`, held)
  // Deleting only marks the document, so it can still be read here.
  expect(await stored(`${type}_${id}`)).toMatchObject({ deleted: '1' })
})

it('numbers the values of an attribute, and never anew', async () => {
  const { id } = (
    await shop.call('post', 'globalConfigs/createVariant', { name: 'Size', values: [{ name: 'S' }, { name: 'M' }] })
  ).body
  const held = await stored(`variant_${id as number}`)
  // The value 1 is marked as deleted, 2 gets a new name and `new0` is a key that the client made
  // up. The new value has to become 3, because 1 stays taken even though it is deleted.
  const values = { 1: { name: 'S', deleted: 1 }, 2: { name: 'Medium' }, new0: { name: 'L' } }
  await shop.call('put', 'globalConfigs/updateVariant', { ...held, values })

  expect((await stored(`variant_${id as number}`)).values).toEqual({
    1: { name: 'S', deleted: 1 },
    2: { name: 'Medium' },
    3: { name: 'L' }
  })
})

it('keeps the sub-categories of a category that is updated without them', async () => {
  // `subCat` is not sent, which has to mean "unchanged" and not "none".
  await shop.call('put', 'globalConfigs/updateCategory', { id: 7, name: 'Grains' })
  expect(await stored('category_7')).toMatchObject({ name: 'Grains', subCat: [3] })
})

// Apart from entries in use and wrong fields, two names are refused that every JavaScript object
// already has as properties.
it.each([
  ['delete', 'deleteCategory', { id: 7 }, /used by the item "Rice"\./],
  ['delete', 'deleteUnit', { id: 1 }, /new items start with it/],
  ['post', 'createTax', { name: 'GST', percent: '5%' }, /percent/],
  ['post', 'createTax', { name: '__proto__', percent: 5 }, /another name/],
  ['post', 'createCharge', { name: 'constructor', percent: 5 }, /another name/],
  ['post', 'createUnit', { name: ' ' }, /name is missing/],
  ['put', 'updateTax', { id: 99, name: 'GST', percent: 5 }, /does not exist/]
] as const)('refuses %s %s %j', async (verb, name, body, message) => {
  expect((await shop.call(verb, `globalConfigs/${name}`, body)).body.message).toMatch(message)
})

it('deletes nothing that a profile or the settings name', async () => {
  // Names every entry "Dining" unless the fields bring another name. Names only have to differ
  // within a type, so this makes no clash.
  const make = async (family: string, fields: object) =>
    (await shop.call('post', `globalConfigs/create${family}`, { name: 'Dining', ...fields })).body.id as number
  const remove = (family: string, id: number) => shop.call('delete', `globalConfigs/delete${family}`, { id })
  const tax = await make('Tax', { percent: 5 })
  const charge = await make('Charge', { percent: 10 })
  const slab = await make('Slab', { rates: [{ max: 10, percent: 5 }] })
  // The profile names the tax, the charge and the slab, so none of the three can go before it.
  const profile = await make('Profile', { preparedTaxes: [tax], charges: [charge], slab })
  const price = await make('PriceProfile', {})
  // Builds on the first price profile by `refId`, which counts as a use of it.
  const derived = await make('PriceProfile', { name: 'Terrace', refId: price })
  for (const [family, id] of [
    ['Tax', tax],
    ['Charge', charge],
    ['Slab', slab]
  ] as const)
    expect((await remove(family, id)).body.message).toMatch(/used by the tax profile "Dining"/)
  expect((await remove('PriceProfile', price)).body.message).toMatch(/used by the price profile "Terrace"/)

  const { coredb } = shop.server.databases
  const settings = await coredb.get<SettingsDocument>(SETTINGS_ID)
  const terminals = { Terrace: { salesConfig: { pProfileId: derived } } }
  // Now the settings name both profiles: the tax profile directly, the price profile through the
  // sales settings of a terminal.
  await coredb.put({ ...settings, terminals, taxProfile: { desc: '', id: profile } })
  expect((await remove('Profile', profile)).body.message).toMatch(/the settings name it/)
  expect((await remove('PriceProfile', derived)).body.message).toMatch(/the settings name it/)

  // Puts the first settings back. The write above made a new revision, so the current `_rev` has
  // to be fetched, or CouchDB would answer with a conflict.
  await coredb.put({ ...settings, _rev: (await coredb.get(SETTINGS_ID))._rev })
  // The order matters: the tax is free only once the profile that names it is deleted.
  for (const [family, id] of [
    ['Profile', profile],
    ['Tax', tax],
    ['PriceProfile', derived]
  ] as const)
    expect(await remove(family, id)).toMatchObject({ status: 200 })
})

it('makes no two entries that look the same, and still changes those that a shop has', async () => {
  const { maindb } = shop.server.databases
  // Written straight to the database, as the calls would refuse the second "Kg". This stands for a
  // shop that already has such a pair.
  await maindb.bulkDocs([8, 9].map(id => ({ _id: `unit_${id}`, id, name: 'Kg' })))
  const save = (verb: 'post' | 'put', family: string, fields: object) =>
    shop.call(verb, `globalConfigs/${family}`, fields)
  const refused = { status: 400, body: { message: 'There is already an entry "kg".' } }
  // "kg" and "Kg" count as the same name, since capitals make no difference to the check.
  expect(await save('post', 'createUnit', { name: 'kg' })).toMatchObject(refused)
  expect(await save('put', 'updateUnit', { id: 1, name: 'kg' })).toMatchObject(refused)
  // Unit 9 keeps its name, so its twin, unit 8, is no reason to refuse the new description.
  expect(await save('put', 'updateUnit', { id: 9, name: 'Kg', description: 'Kilogram' })).toMatchObject({ status: 200 })
})

it('keeps each rate of a tax once, and one tax of a name in a profile', async () => {
  const create = (family: string, fields: object) => shop.call('post', `globalConfigs/create${family}`, fields)
  // The same name with 1 and 2 percent is allowed, as the rate tells the two taxes apart.
  const rates = await Promise.all([1, 2].map(percent => create('Tax', { name: 'CESS', percent })))
  const normalTaxes = rates.map(({ body }) => (body as { id: number }).id)
  // Name and rate are both taken now, and the message therefore shows the rate, too.
  expect((await create('Tax', { name: 'CESS', percent: 1 })).body).toMatchObject({
    message: 'There is already an entry "CESS 1%".'
  })
  // Two rates of CESS may exist side by side, but one profile can't apply both.
  expect((await create('Profile', { name: 'Both', normalTaxes })).body).toMatchObject({
    message: 'Only one tax named CESS can be chosen.'
  })
})

/*
 * Runs the master data calls against a real store server started for the test, and waits for the
 * results to come back by replication. Each family goes through the same round: create an entry,
 * see it in its list, rename it, see the new name, remove it and see it gone. Server, services and
 * login are shared by all rows, so the order in `beforeAll` matters: server first, then the link,
 * then the login.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { startStoreServer, type StoreServer } from '../../store-server/storeServer'
import { linkToShop, logIn } from '../../test/harness/linkToShop'
import { createTestServices } from '../../test/harness/testServices'
import type { AppSettingDataSvc } from './AppSettingDataSvc'
import type { MasterDataReply } from './AppSettingServerApis'
import type { MasterDocument } from './masterDocuments'

let shop: StoreServer
const services = createTestServices()
const data = services.AppSettingDataSvc

beforeAll(async () => {
  shop = await startStoreServer({ data: {} })
  await linkToShop(services, shop)
  await logIn(services)
})
// The client side stops first, so that it is not still talking to the server when that closes.
afterAll(async () => {
  await services.appLifetime.stop()
  await shop.close()
})

type Name = keyof AppSettingDataSvc
/**
 * The fields to create an entry with, then the names of the list and of the three calls. They are
 * written out because they don't follow one pattern, as in `getAllVariant` and `createVaraint`.
 */
type Family = [fields: object, list: Name, create: Name, update: Name, remove: Name]

it.each<Family>([
  [
    { name: 'Tea', description: 'Leaves', subCat: [] },
    'getAllCategory',
    'createCategory',
    'updateCategory',
    'deleteCategory'
  ],
  [{ name: 'Green tea' }, 'getAllSubCategory', 'createSubCategory', 'updateSubCategory', 'deleteSubCategory'],
  [{ name: 'VAT', percent: 5 }, 'getAllTaxes', 'createTax', 'updateTax', 'deleteTax'],
  [{ name: 'Box' }, 'getAllUnits', 'createUnit', 'updateUnit', 'deleteUnit'],
  [{ name: 'Festive', discount: 10 }, 'getAllDiscounts', 'createDiscount', 'updateDiscount', 'deleteDiscount'],
  [{ name: 'Colour', values: [{ name: 'Red' }] }, 'getAllVariant', 'createVaraint', 'updateVariant', 'deleteVariant'],
  [{ name: 'Service', percent: 5 }, 'getAllCharges', 'createCharges', 'updateCharges', 'deleteCharges'],
  [
    { name: 'Shoes', taxName: 'GST', rates: [{ min: 0, max: 9, percent: 5 }] },
    'getAllSlabs',
    'createSlabs',
    'updateSlabs',
    'deleteSlabs'
  ],
  [{ name: 'Bar', slab: 0, normalTaxes: [] }, 'getAllProfiles', 'createProfiles', 'updateProfiles', 'deleteProfiles'],
  [
    { name: 'Wholesale', delta: 0 },
    'getAllPriceProfiles',
    'createPriceProfile',
    'updatePriceProfile',
    'deletePriceProfile'
  ]
])('an entry comes back to the list, changed and removed: %j', async (fields, list, create, update, remove) => {
  // Calls a member by its name; the cast is needed because the members of `AppSettingDataSvc` take
  // different arguments.
  const send = (operation: Name, record: object) =>
    (data[operation] as (record: object) => Promise<MasterDataReply>)(record)
  // Searches by number, so entries left by other rows or present from the start don't disturb. It
  // reads the list again at each poll.
  const listed = (id: number) => (data[list] as () => readonly MasterDocument[])().find(entry => entry.id === id)

  const reply = await send(create, fields)
  const { id } = reply.data
  expect(reply.statusText).toBe('OK')
  // The reply only tells that the server accepted the entry; the list follows later, hence the
  // polling.
  await expect.poll(() => listed(id)?.name).toBe((fields as MasterDocument).name)
  // Starts from the listed entry, so the update carries the fields that the store server added and
  // not just those typed.
  await send(update, { ...listed(id), name: 'Renamed' })
  await expect.poll(() => listed(id)?.name).toBe('Renamed')
  // `deleteVariant` is typed to take the number alone; the other calls get the whole document.
  await send(remove, remove === 'deleteVariant' ? { id } : listed(id)!)
  await expect.poll(() => listed(id)).toBeUndefined()
})

it('a refusal says why', async () => {
  // A name of blanks counts as missing. The promise rejects with a plain object that holds the
  // message.
  await expect(data.createUnit({ name: ' ' })).rejects.toEqual({ message: 'The name is missing.' })
})

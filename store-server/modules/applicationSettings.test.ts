import { expect, it } from 'vitest'
import { SETTINGS_ID, type SettingsDocument } from '../settings/defaultSettings'
import { openTestShop } from '../../test/harness/testClient'

const shop = openTestShop()

const stored = () => shop.server.databases.coredb.get<SettingsDocument>(SETTINGS_ID)
const save = (settings: object) => shop.call('put', 'applicationSettings/updateApplicationSettings', settings)

it('keeps what two terminals save from the same revision', async () => {
  const settings = await stored()
  await save({ ...settings, language: { value: 'fr' }, terminals: { Counter: { barcode: { width: 30 } } } })
  await save({ ...settings, easyProcess: { value: true }, terminals: { Office: { barcode: { width: 50 } } } })

  expect(await stored()).toMatchObject({
    language: { value: 'fr' },
    easyProcess: { value: true },
    terminals: { Counter: { barcode: { width: 30 } }, Office: { barcode: { width: 50 } } }
  })
})

it('keeps what two devices change in the same section', async () => {
  const { ownersInfo, ...settings } = await stored()
  await save({ ...settings, ownersInfo: { ...ownersInfo, company: 'Pune Spices' } })
  await save({ ...settings, ownersInfo: { ...ownersInfo, website: 'spices.example' } })
  expect(await stored()).toMatchObject({ ownersInfo: { company: 'Pune Spices', website: 'spices.example' } })
})

it('lets a later save take back an earlier one', async () => {
  await save({ ...(await stored()), language: { value: 'fr' } })
  await save({ ...(await stored()), language: { value: 'en' } })
  expect(await stored()).toMatchObject({ language: { value: 'en' } })
})

it('is listed by the name that the owner gives it', async () => {
  const { ownersInfo, ...settings } = await stored()
  await save({ ...settings, ownersInfo: { ...ownersInfo, company: 'Nashik Spices' } })
  expect((await shop.call('get', 'licence/pingtestApi')).body).toMatchObject({ locationName: 'Nashik Spices' })
})

it.each([
  [{ ownersInfo: null }, '"owners info" is missing.'],
  [{ numberFormat: { roundOffMethod: 'none', decimalDigits: '400' } }, '"decimal digits" can\'t be above 10.'],
  [{ discount: { defaultSalesDiscount: 120 } }, '"default sales discount" can\'t be above 100.'],
  [{ invoiceCheckpointValue: 'INV' }, '"invoice checkpoint value" must be a list.']
])('refuses %j, with which nothing could be sold', async (section, message) => {
  expect((await save({ ...(await stored()), ...section })).body.message).toBe(message)
})

it('refuses settings that it did not hand out', async () => {
  const before = await stored()
  expect(await save({ ...before, _rev: '1-unknown', language: { value: 'th' } })).toMatchObject({ status: 409 })
  expect(await save({ language: { value: 'th' } })).toMatchObject({ status: 400 })
  expect(await stored()).toEqual(before)
})

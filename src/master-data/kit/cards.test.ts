import { expect, it, vi } from 'vitest'
import type { AppType } from '../../core/buildConfig'
import type { HttpReply } from '../../common/restClient'
import { openKit } from '../../../test/harness/masterDataScreen'

const namesOf = ({ screen }: ReturnType<typeof openKit>) => screen.AppConfig.map(({ name }) => name)
const reply = (statusText: string) => ({ statusText }) as HttpReply

it.each<[AppType, boolean, string[]]>([
  ['retail', false, ['Tax Slabs']],
  ['retail', true, ['PriceProfiles', 'Tax Slabs']],
  ['restaurant', false, ['Charges']],
  ['crm', false, []]
])('a %s shop with price profiles %s has beside the usual cards: %j', (appType, enablePriceProfiles, own) => {
  const { screen, services } = openKit([], { itemSettings: { enablePriceProfiles } })
  services.appState.appType = appType
  services.applicationCommonSettingsSvc.loadScopeWithApplicationCommonSettingsSvc(screen)
  expect(screen.AppConfig.map(({ name }) => name)).toEqual([
    'Categories',
    'Discount',
    'Tax',
    'Unit',
    'Attributes',
    ...own,
    'Settings'
  ])
})

it('a saved change of the settings brings or takes the card of the price profiles', async () => {
  const opened = openKit([], { itemSettings: { enablePriceProfiles: false } })
  const { screen, services } = opened
  const saved = vi.spyOn(services.settingsDataSvc, 'updateSettings').mockResolvedValue(reply('OK'))
  const change = async (enablePriceProfiles: boolean) => {
    screen.changeSettings(settings => void (settings.itemSettings = { enablePriceProfiles }))
    await new Promise(resolve => setTimeout(resolve))
  }
  await change(true)
  expect(namesOf(opened).slice(-2)).toEqual(['Settings', 'PriceProfiles'])
  expect(saved.mock.calls[0][0].itemSettings).toEqual({ enablePriceProfiles: true })
  expect(screen.settingsUpdateResponse).toBe('"Successfully Saved Item Settings"')
  await change(false)
  expect(namesOf(opened)).not.toContain('PriceProfiles')
})

it('a refused change of the settings is undone, so that no later save takes it along', async () => {
  const { screen, services } = openKit([], { itemSettings: { allowExpiredStockSale: false } })
  const server = vi
    .spyOn(services.settingsServerApis, 'updateApplicationSettingsApi')
    .mockRejectedValue('The shop is closed')
  screen.changeSettings(settings => void (settings.itemSettings = { allowExpiredStockSale: true }))
  await vi.waitFor(() => expect(services.popups.open).toHaveLength(1))
  expect(services.appState.ConfigurationsData?.itemSettings).toEqual({ allowExpiredStockSale: false })
  expect(server).toHaveBeenCalledOnce()
})

it('the lists follow the shop until a later kit puts its own there', () => {
  const { screen } = openKit([{ _id: 'unit_1' }])
  expect(screen.allUnits).toHaveLength(1)
  Object.assign(screen, { allUnits: [] })
  expect(screen.allUnits).toEqual([])
})

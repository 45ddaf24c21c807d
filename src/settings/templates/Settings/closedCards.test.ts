// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { SETTINGS_ID, type SettingsDocument } from '../../../../store-server/settings/defaultSettings'
import { mountTemplate } from '../../../../test/harness/mountTemplate'
import { noteFault } from '../../../../test/harness/faults'
import { openScreen, serverForTests } from '../../../../test/harness/openScreen'
import type { StoreConfigScreen } from '../../StoreconfigCntrlr'

const shop = serverForTests({ plain: noteFault })

async function openSettings(user?: string) {
  const { answer, screen, services } = await openScreen<StoreConfigScreen>('app.storeConfig', { shop, user })
  return { answer, screen, services, view: await mountTemplate('Settings/StoreConfig', screen) }
}

it('the window of the barcode settings saves the sheet, and keeps the designs', async () => {
  const { screen, services, view } = await openSettings()
  const { designs } = services.appState.ConfigurationsData!.barcode!
  screen.barcodeConfModal()
  await view.type('Label width', '60')
  await view.press('Submit')
  await view.sees('Successfully Updated Application Settings')
  expect(services.appState.ConfigurationsData!.barcode).toMatchObject({ width: 60, designs })
})

it('a shop whose settings lack the switch for labels prints them, and the switch shows that', async () => {
  const { coredb } = shop.server.databases
  const { barcode, ...settings } = await coredb.get<SettingsDocument>(SETTINGS_ID)
  await coredb.put({ ...settings, barcode: { ...barcode, enable: undefined } })
  const { screen, services, view } = await openSettings()
  screen.barcodeConfModal()
  await view.type('Label width', '50')
  expect(view.button('Enable Barcode Print')?.getAttribute('aria-checked')).toBe('true')
  await view.press('Submit')
  await view.sees('Successfully Updated Application Settings')
  expect(services.appState.ConfigurationsData!.barcode).not.toHaveProperty('enable')
})

it('the window of the stock locations says that there can be no second one', async () => {
  const { screen, view } = await openSettings()
  screen.stockConfModal()
  await view.type('Stock Location', 'Cellar')
  await view.press('Submit')
  await view.sees('"Cellar" is not added')
})

it('whoever may only see the settings is refused in words, and keeps what was typed', async () => {
  const { answer, screen, view } = await openSettings('manager')
  screen.localeConfModal()
  screen.newConfigData.currencySymbol.value = '$ '
  await view.press('Submit')
  expect(await answer('Close')).toContain('no permission')
  expect(screen.newConfigData.currencySymbol.value).toBe('$ ')
})

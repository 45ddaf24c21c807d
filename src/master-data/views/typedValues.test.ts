// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { openKit } from '../../../test/harness/masterDataScreen'
import { mountTemplate } from '../../../test/harness/mountTemplate'

it('an attribute is sent with a value that is only typed', async () => {
  const { screen, sent, services } = openKit()
  const view = await mountTemplate('AppSettingConfig/AddAttribute', screen, services)
  await view.type('name', 'Size')
  await view.type('Add', 'M')
  await view.press('Add')
  await view.type('Add', 'XL')
  await view.press('Submit')
  const record = { name: 'Size', values: [{ name: 'M' }, { name: 'XL' }] }
  await expect.poll(() => sent).toMatchObject([{ record }])
})

it('what was done in a window that has closed is told over the one that stays open', async () => {
  const { screen, services } = openKit()
  const view = await mountTemplate('AppSettingConfig/AppSettingConfig', screen, services)
  await screen.showTaxModel()
  screen.displayMessage('profilesStructMsg', 'New profile successfully added')
  await view.sees('New profile successfully added')
})

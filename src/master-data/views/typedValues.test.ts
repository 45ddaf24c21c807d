// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { openKit } from '../../../test/harness/masterDataScreen'
import { mountTemplate } from '../../../test/harness/mountTemplate'

it.each([
  ['AppSettingConfig/AddAttribute', 'name'],
  ['AppSettingConfig/CategoryConfig', 'Category name']
])('%s can’t be sent while a value is only typed', async (template, nameField) => {
  const { screen, services } = openKit()
  const view = await mountTemplate(template, screen, services)
  await view.type(nameField, 'Size')
  for (const value of ['M', 'XL']) {
    await view.type('Add', value)
    await view.sees(`Press + to add "${value}"`)
    expect(view.button('Submit')).toHaveProperty('disabled', true)
    if (value === 'M') await view.press('Add')
  }
  await view.type('Add', '')
  expect(view.button('Submit')).toHaveProperty('disabled', false)
})

it('what was done in a window that has closed is told over the one that stays open', async () => {
  const { screen, services } = openKit()
  const view = await mountTemplate('AppSettingConfig/AppSettingConfig', screen, services)
  await screen.showTaxModel()
  screen.displayMessage('profilesStructMsg', 'New profile successfully added')
  await view.sees('New profile successfully added')
})

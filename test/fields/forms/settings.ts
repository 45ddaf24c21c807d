import type { StateName } from '../../../src/core/screenStates'
import type { Name } from '../../harness/roadDevice'
import type { FieldDevice } from '../device'
import type { Form, Step } from '../form'
import { ownName, screenOf } from './steps'

const card =
  (state: StateName, title: string, ...buttons: Name[]): Step =>
  async device => {
    const { page, rest } = device
    await screenOf(state)(device)
    const heading = page.getByRole('heading', { name: title, exact: true })
    await page.locator('.settings-card', { has: heading }).click()
    await rest()
    await device.tap(...buttons)
  }
const settings = (title: string): Form => ({ open: card('app.storeConfig', title) })
const newEntry = (title: string) => card('app.appSettingConfig', title)

const firstEntry = (title: string): Form => ({
  async open(device) {
    await card('app.appSettingConfig', title, /^(view and Delete|Details|View)/i)(device)
    const entries = device.page.locator('.q-dialog .q-expansion-item .q-item')
    await entries.filter({ visible: true }).first().click()
    await device.rest()
  }
})

/** Not the tab of the same name. */
async function pressAdd({ page, rest }: FieldDevice): Promise<void> {
  const button = page.getByRole('button', { name: 'Add', exact: true }).last()
  if (await button.isEnabled()) await button.click()
  await rest()
}

async function addAndSubmit(device: FieldDevice): Promise<void> {
  await pressAdd(device)
  await device.tap('Submit')
}

export const settingsForms: Record<string, Form> = {
  // Their own rules refuse what is typed here.
  'settings: general': { ...settings('General Settings'), except: /GSTIN|Digits/ },
  'settings: locale': settings('Localization settings'),
  'settings: receipt': settings('Receipt settings'),
  'settings: backup': settings('Backup and Restore Settings'),
  'settings: till': { open: screenOf('app.salesSetting') },

  'price profile: new': { open: newEntry('PriceProfiles') },
  'price profile: change': firstEntry('PriceProfiles'),
  'tax: new': { open: newEntry('Tax') },
  'tax: change': firstEntry('Tax'),
  'discount: new': { open: newEntry('Discount') },
  'discount: change': firstEntry('Discount'),
  'unit: new': { open: newEntry('Unit') },
  'unit: change': firstEntry('Unit'),
  'category: new': { open: newEntry('Categories'), finish: addAndSubmit },
  'category: change': firstEntry('Categories'),
  'attribute: new': { open: newEntry('Attributes'), finish: addAndSubmit },
  'attribute: change': { ...firstEntry('Attributes'), go: ['Add'] },
  'tax slabs: new': { open: newEntry('Tax Slabs'), go: ['Add'], finish: device => device.tap('Submit') },
  'tax slabs: second range': {
    async open(device) {
      await newEntry('Tax Slabs')(device)
      await device.type('Name', ownName())
      for (const [label, text] of Object.entries({ Min: '1', Max: '9', percent: '5' })) await device.type(label, text)
      await pressAdd(device)
    },
    go: ['Submit']
  },
  'tax slabs: change': firstEntry('Tax Slabs'),
  'charges: new': { appType: 'restaurant', open: newEntry('Charges') },
  'charges: change': { appType: 'restaurant', ...firstEntry('Charges') }
}

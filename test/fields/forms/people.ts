/*
 * Leads to the forms for customers, suppliers and employees. Employees go on to a permissions
 * window, so theirs are sent by the finish step.
 */
import type { Form, Step } from '../form'
import { ownName, screenOf } from './steps'

/**
 * Takes the last visible entry of the list, passing over Show more, which is an entry too but
 * opens nobody.
 */
const firstPerson =
  (state: 'app.customers' | 'app.employees'): Step =>
  async device => {
    await screenOf(state)(device)
    await device.page
      .locator('.q-page .q-list .q-item')
      .filter({ visible: true, hasNotText: 'Show more' })
      .last()
      .click()
    await device.tap('Edit')
  }

export const peopleForms: Record<string, Form> = {
  'customer: new': { open: screenOf('app.customers', 'New Customer') },
  'customer: edit': { open: firstPerson('app.customers') },
  'supplier: new': { open: screenOf('app.suppliers', 'New Supplier') },
  'employee: new': {
    async open(device) {
      await screenOf('app.employees', 'New Employee')(device)
      // The first space is taken out, so that a name of two words becomes one.
      for (const label of ['Username', 'First Name', 'Last Name']) await device.type(label, ownName().replace(' ', ''))
      await device.type('Phone Number', '9876500001')
      // Every password field gets the same word, so that a repeated one agrees, and the pattern
      // below keeps the typing away from them.
      for (const field of await device.page.locator('.q-dialog [type=password]').all()) await field.fill('clerk')
    },
    except: /Password/i,
    go: ['Set Permissions'],
    async finish(device) {
      await device.choose('Select Profile:', 'Custom permission')
      await device.tap('Submit')
    }
  },
  'employee: edit': {
    open: firstPerson('app.employees'),
    go: ['Set Permissions'],
    finish: device => device.tap('Submit')
  }
}

// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { noteFault } from '../../../test/harness/faults'
import { mountTemplate } from '../../../test/harness/mountTemplate'
import { openScreen } from '../../../test/harness/openScreen'
import { HONEST_ANNA, SMALL_SHOP } from '../../../test/harness/testShop'
import type { CustomersScreen } from '../../customers/CustomersCntrlr'

it('sends what was emptied as empty: a store server may keep what is left out', async () => {
  const shop = { ...SMALL_SHOP, plain: noteFault }
  const { screen, services } = await openScreen<CustomersScreen>('app.customers', { shop })
  const update = vi.spyOn(services.customersServerApis, 'updateCustomerApi')
  await screen.showCustomerDetails({ _id: `customer_${HONEST_ANNA}` })
  screen.ElementStruct!.birth_date = new Date(1990, 4, 14)
  await screen.showEditScreen(true)

  const credit = await mountTemplate('Common/creditDetails', screen)
  await credit.type('Credit Limit', '')
  const person = await mountTemplate('Common/personalDetails', screen)
  await person.type('BirthDay', '')
  await screen.doAction()
  expect(update.mock.lastCall).toMatchObject([{ credit_limit: '', birth_date: '' }])
})

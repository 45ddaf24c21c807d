// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { mountTemplate } from '../../test/harness/mountTemplate'

it('names the shop as its owner has called it since', async () => {
  const view = await mountTemplate('Login/login', { loginData: { name: '', password: '' } })
  view.services.appState.serverLocation = 'Green Basket'
  await view.sees('Green Basket')
  view.services.appState.mergedConfigurationsData = {
    locationName: { value: 'Green Basket' },
    ownersInfo: { company: 'Konkan Stores' }
  }
  await view.sees('Konkan Stores')
  expect(view.text()).not.toContain('Green Basket')
})

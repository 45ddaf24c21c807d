import type { Route } from 'playwright-core'
import { expect, it } from 'vitest'
import { PHONE, shopForRoads } from '../harness/road'

const shop = shopForRoads()

it('leads from the opened page to the shop’s login, and from there to the modules that the user may open', async () => {
  const device = await shop.device({ user: null, viewport: PHONE })
  await device.type('Username:', 'admin')
  await device.type('Password:', 'wrong')
  await device.keys('Enter')
  await device.answer('Close')
  await device.keys(...'admin')
  expect(await device.page.getByLabel('Password:').inputValue()).toBe('admin')

  await device.signIn('admin')
  const tilesOf = () => device.page.locator('.dashboard-tile').allTextContents()
  const administrators = await tilesOf()
  await device.press('Logout')

  await device.signIn('cashier')
  const cashiers = await tilesOf()
  expect(cashiers.length).toBeLessThan(administrators.length)
  expect(administrators).toEqual(expect.arrayContaining(cashiers))
})

it('shows "My Shops" while the page’s own server is slow, and says so when it fails', async () => {
  const device = await shop.device({ user: null })
  const asked = new Promise<Route>(resolve => void device.page.route('**/core/tendrikRestApis*', resolve))
  await device.page.reload()
  await device.page.getByRole('heading', { name: 'My Shops' }).waitFor()
  await (await asked).abort()
  await device.sees("The shop's server does not answer.")
})

it('Enter closes the news of an ended session, and the next keys are the name', async () => {
  const device = await shop.device()
  await device.openTile('Customers')
  await (
    await device.services()
  ).evaluate(({ appState, tendrikSocktServr }) => {
    appState.mappsessionid = 'forgotten'
    tendrikSocktServr.socketServer!.io.engine.close()
  })
  await device.sees(/session has ended/)
  const name = device.page.getByLabel('Username:')
  await name.waitFor()
  await device.keys('Enter', ...'cashier')
  expect(await name.inputValue()).toBe('cashier')
})

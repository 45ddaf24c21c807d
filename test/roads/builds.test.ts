/*
 * Checks that the server hands out the build for its kind of shop, and that faults in the page
 * reach the harness. The second test causes faults on purpose and takes them itself, before the
 * check after each test finds them.
 */
import { expect, it } from 'vitest'
import { takeFaults } from '../harness/faults'
import { shopForRoads } from '../harness/road'

const shop = shopForRoads({ appType: 'restaurant' })

it('a restaurant’s server hands out the restaurant’s build', async () => {
  const waiter = await shop.device({ user: 'waiter' })
  const services = await waiter.services()
  expect(await services.evaluate(({ appState }) => appState.appType)).toBe('restaurant')
})

it('an error in a screen is noted, to fail the road', async () => {
  const device = await shop.device()
  const services = await device.services()
  await services.evaluate(({ shell }) => {
    shell.changeState = () => {
      throw new Error('Broken tile')
    }
  })
  await device.openTile('Customers')
  const faults: string[] = []
  // Faults taken in one poll are gathered, so that one arriving in pieces or among others is still
  // found.
  await expect.poll(() => (faults.push(...takeFaults()), faults.join())).toContain('Broken tile')
  // Only the development build gives Vue's warnings, so this part is skipped when `CLIENT_PAGES`
  // names another folder.
  if (process.env.CLIENT_PAGES?.endsWith('road-pages')) {
    await services.evaluate(({ popups }) => void popups.show({ buttons: [{ text: {} as string }] }))
    await expect.poll(() => takeFaults().join()).toContain('[Vue warn]: Invalid prop')
    await services.evaluate(
      ({ screenRouter }) => void screenRouter.vueRouter.resolve({ name: 'app.login', params: { unknown: 1 } })
    )
    await expect.poll(() => takeFaults().join()).toContain('[Vue Router warn]')
  }
})

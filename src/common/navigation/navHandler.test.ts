/*
 * Checks that the navigation stack and the router agree after each kind of move. Every case starts
 * logged in, with the module list as the root, moves through `navHandler` or directly through the
 * router, and then looks at the screen on show. Since the router follows later, the cases wait for
 * it before they compare.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import { screenStates, type StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'

let services: Services

beforeEach(() => {
  services = createTestServices()
  services.appState.isLoggedIn = true
  services.navHandler.setRootAndGo('app.permitted_modules')
})

/** The screen on show, once the router has followed. */
async function shown(): Promise<StateName | undefined> {
  // A timer fires only after the promises already pending have had their turn, which gives the
  // router time to arrive.
  await new Promise(resolve => setTimeout(resolve))
  return services.screenRouter.visit.value?.state
}

it('goes back one screen at a time and stops at the root', async () => {
  const { navHandler } = services
  navHandler.push('app.servers')
  navHandler.push('app.login')
  navHandler.pop()
  expect(await shown()).toBe('app.servers')
  navHandler.pop()
  // Only the root is left by now, so this one changes nothing, and `previousState` still names the
  // screen left before it.
  navHandler.pop()
  expect(await shown()).toBe('app.permitted_modules')
  expect(services.appState.previousState).toBe('app.servers')
})

it('goes back to the first of several equal entries', async () => {
  const { navHandler } = services
  // The stack is now root, servers, login, servers. Going back to the first servers entry leaves
  // root and servers, so one pop reaches the root; from the last entry it would show the login.
  for (const state of ['app.servers', 'app.login', 'app.servers'] as const) navHandler.push(state)
  navHandler.goBackTo('app.servers')
  navHandler.pop()
  expect(await shown()).toBe('app.permitted_modules')
})

it('opens a module above the root only', async () => {
  const { navHandler } = services
  navHandler.push('app.login')
  // Drops the login from the stack, so that a single pop leads from the new screen to the root.
  navHandler.popAllAndPush('app.servers')
  expect(await shown()).toBe('app.servers')
  navHandler.pop()
  expect(await shown()).toBe('app.permitted_modules')
})

it('hands parameters to the visit that they were given for, and to no later one', async () => {
  const { navHandler, screenRouter } = services
  navHandler.push('app.servers', { from: 'menu' })
  await shown()
  expect(screenRouter.visit.value?.parameters).toEqual({ from: 'menu' })
  navHandler.push('app.servers', { from: 'menu' })
  await shown()
  // From here the router moves without `navHandler`, so nobody hands over parameters, and those of
  // the earlier pushes must not turn up again.
  await screenRouter.vueRouter.push({ name: 'app.permitted_modules' })
  await screenRouter.vueRouter.push({ name: 'app.servers' })
  expect(screenRouter.visit.value?.parameters).toEqual({})
})

it('only notes a screen that a link opens by itself', async () => {
  // With `changeState: false` the stack takes the entry but the router stays, so the current state
  // and the screen on show differ on purpose.
  services.navHandler.push('app.servers', { changeState: false })
  expect(services.navHandler.getCurrentState()).toBe('app.servers')
  expect(await shown()).toBe('app.permitted_modules')
})

it('leaves the user where they are when this build lacks the screen', async () => {
  const { navHandler, screenRouter } = services
  const lacking = screenStates['app.iotHome'].controller
  // The state stays in the table and only its controller is reported as lacking. "app.nowhere"
  // covers the other case, a name that needs a cast to pass as a state.
  vi.spyOn(services.controllers, 'has').mockImplementation(name => name !== lacking)
  expect(screenRouter.isBuilt('app.iotHome')).toBe(false)
  for (const state of ['app.iotHome', 'app.nowhere'] as StateName[]) {
    navHandler.push(state)
    navHandler.popAllAndPush(state)
    navHandler.setRootAndGo(state)
  }
  expect(navHandler.getCurrentState()).toBe('app.permitted_modules')
  expect(await shown()).toBe('app.permitted_modules')
})

it('lets nobody past the open screens without a login', async () => {
  services.appState.isLoggedIn = false
  services.navHandler.push('app.permitted_modules')
  expect(await shown()).toBe('app.servers')
  // The refused screen must not stay beneath the shown one, or Back would lead to it.
  expect(services.navHandler.hasPrevious()).toBe(false)
})

it('keeps who lacks the right where they are and says why, by a tap and by a typed address', async () => {
  const { navHandler, popups, screenRouter } = services
  await shown()
  navHandler.push('app.employees')
  // Goes past `navHandler`, as a typed address does, so the router has to check the right as well.
  await screenRouter.vueRouter.push('/app/storeConfig')
  expect([await shown(), navHandler.hasPrevious()]).toEqual(['app.permitted_modules', false])
  // One message for each of the two attempts.
  expect(popups.open.map(({ text }) => text)).toEqual(Array(2).fill('You have no permission to open this screen.'))
})

it.each(['/', '/app', '/app/takeAway', '/no/such/screen'])(
  'leads the address %s to the choice of shops',
  async path => {
    // Lets the root screen arrive first, so that the move to the shops comes from the address
    // alone, even for a user who is logged in.
    await shown()
    await services.screenRouter.vueRouter.push(path)
    expect(await shown()).toBe('app.servers')
  }
)

/*
 * Sends a user from the cart to the customers and checks where a pick ends that is made, refused,
 * given up or overtaken by another move. Every test starts on the cart with the home page beneath
 * it. The stack changes at once but the screen only when the router is done, so a screen has to be
 * waited for.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import { ChangedMeanwhile } from '../restClient'
import type { Pickable, PickRequest } from './pickers'

type Customer = Pickable['app.customers']
const ANNA = { person_id: 7 } as Customer
let services: Services

const arrival = (state: StateName) => vi.waitUntil(() => services.appState.currentState === state, { interval: 1 })

beforeEach(async () => {
  services = createTestServices()
  // May sell, but not open the customers for their own sake.
  Object.assign(services.appState, { isLoggedIn: true, userEntitlements: { sales: { viewOnMenu: true } } })
  services.navHandler.setRootAndGo('app.permitted_modules')
  services.navHandler.push('app.cart')
  await arrival('app.cart')
})

/**
 * current() answers only for the visit on show, so it is asked after the arrival.
 */
async function openPicker(request: Partial<PickRequest<Customer>> = {}) {
  services.pickers.open('app.customers', { text: 'Add', take: () => {}, ...request })
  await arrival('app.customers')
  return services.pickers.current('app.customers')!
}

// At the pick the stack is home, cart, customers. Without returnTo the customers are dropped and
// the cart is on top again; app.payment goes onto the cart instead, so Back finds the cart.
it.each<[StateName | undefined, StateName, StateName]>([
  [undefined, 'app.cart', 'app.permitted_modules'],
  ['app.payment', 'app.payment', 'app.cart']
])(
  'hands the record over and, with returnTo %s, leads to %s, from where Back leads to %s',
  async (returnTo, to, back) => {
    const take = vi.fn()
    await (await openPicker({ take, returnTo })).choose(ANNA)
    await arrival(to)
    expect(take.mock.calls).toEqual([[ANNA]])
    services.navHandler.pop()
    await arrival(back)
  }
)

// A plain error is passed on without leaving; only ChangedMeanwhile also leads to the caller.
it('stays when the caller refuses the record', async () => {
  const pick = await openPicker({ take: () => Promise.reject(new Error('No credit')) })
  await expect(pick.choose(ANNA)).rejects.toThrow('No credit')
  expect(services.navHandler.getCurrentState()).toBe('app.customers')
})

it('leads back when the caller shows something that others have changed since', async () => {
  const pick = await openPicker({ take: () => Promise.reject(new ChangedMeanwhile('Nothing was done')) })
  await expect(pick.choose(ANNA)).rejects.toThrow('Nothing was done')
  await arrival('app.cart')
})

it('leaves nothing behind when it is given up', async () => {
  const pick = await openPicker({ returnTo: 'app.payment' })
  expect(services.pickers.current('app.items')).toBeUndefined()
  pick.cancel()
  await arrival('app.cart')
  // This visit carries no pick, so the user's own right decides and has to be granted first.
  services.appState.userEntitlements = { customers: { viewOnMenu: true } }
  services.navHandler.push('app.customers')
  await arrival('app.customers')
  expect(services.pickers.current('app.customers')).toBeUndefined()
})

it('does not fetch back who has gone elsewhere before the answer came', async () => {
  // The visit is another one by the time take ends. Without that check the cart would go back onto
  // the stack.
  const pick = await openPicker({ take: () => (services.navHandler.goToRoot(), arrival('app.permitted_modules')) })
  await pick.choose(ANNA)
  expect(services.navHandler.getCurrentState()).toBe('app.permitted_modules')
})

/*
 * Checks which screens hasAccess opens to users of different profiles, shops and builds. The
 * rights come from the store server's own profiles, so a change there can fail these tests too.
 * Each case filters a list of screen names and compares what is left.
 */
import { expect, it } from 'vitest'
import { profilePermissions } from '../../../store-server/people/permissions'
import type { AppState } from '../../core/appState'
import { buildNamed } from '../../core/builds'
import { screenStates, type StateName } from '../../core/screenStates'
import { hasAccess } from './screenAccess'

const user = (appType: 'retail' | 'restaurant', profile: string): AppState => ({
  isLoggedIn: true,
  appType,
  restaurant: appType === 'restaurant',
  userEntitlements: profilePermissions(appType, profile)
})
const cashier = user('retail', 'cashierProfile')
const ALL = Object.keys(screenStates) as StateName[]
/**
 * Keeps the order of the names it is given, which the comparisons rely on; build replaces single
 * entries of the retail build.
 */
const opened = (app: AppState, states = ALL, build = {}) =>
  states.filter(state => hasAccess(state, app, { ...buildNamed('retail'), ...build }))

it.each<[string, AppState, open: StateName[], shut: StateName[]]>([
  [
    'a cashier',
    cashier,
    ['app.checkOut', 'app.customers', 'app.salesreturns', 'app.paymentsView', 'app.notes'],
    ['app.employees', 'app.storeConfig', 'app.dbManagersAndTimeMachine', 'app.salesumrep', 'app.bom']
  ],
  ['a waiter', user('restaurant', 'waiterProfile'), ['app.takeOrder'], ['app.takeAway', 'app.items']],
  ['a shop whose map has tables', { ...user('restaurant', 'adminProfile'), restaurant: false }, [], ['app.restaurant']],
  ['the off-site view of a cashier', { ...cashier, offsiteView: true }, ['app.customers'], ['app.reports']],
  ['any user of CRM', { isLoggedIn: true, appType: 'crm' }, ['app.promo', 'app.customers'], ['app.reports']]
])('opens to %s what tiles and menu show', (_who, app, open, shut) => {
  // Both lists go in together, so a screen that opens wrongly fails the case as much as one that
  // stays shut.
  expect(opened(app, [...open, ...shut])).toEqual(open)
})

it('opens every screen to the administrator, the demo tools only in a build that has them', () => {
  const admin = user('restaurant', 'adminProfile')
  expect(opened(admin)).toEqual(ALL)
  // Only appVersion differs from the line before: without bTimeMachine the tools need a
  // development build.
  expect(opened(admin, ['app.dbManagersAndTimeMachine'], { appVersion: 'release' })).toEqual([])
})

it('opens only the way in after the logout, though the last user’s rights are still there', () => {
  // In the order of screenStates. A new screen that is open to everybody belongs here too.
  const open = ['app.chooseapptype', 'app.servers', 'app.login', 'app.support']
  expect(opened({ ...cashier, isLoggedIn: false })).toEqual(open)
})

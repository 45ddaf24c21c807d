import { describe, expect, it } from 'vitest'
import type { AppState } from '../core/appState'
import type { AppName, BuildConfig } from '../core/buildConfig'
import { buildNamed } from '../core/builds'
import { permittedTiles } from './dashboardTiles'
import { menuEntries } from './menuEntries'

const menu = { viewOnMenu: true }
const granted = (...rights: string[]) => ({
  ...menu,
  ...Object.fromEntries(rights.map(right => [right, { allowed: true }]))
})
const EVERYTHING = {
  tables: menu,
  takeAway: granted('makeSale', 'makeReturn'),
  customers: menu,
  employees: menu,
  items: menu,
  sales: granted('makeSale', 'makeReturn'),
  purchases: granted('purchase', 'return'),
  suppliers: menu,
  reports: menu,
  crm: menu,
  applicationSettings: menu,
  itemManagement: menu,
  payments: menu
}

const session = (values: Partial<AppState>): AppState => ({
  isLoggedIn: true,
  appType: 'retail',
  userEntitlements: EVERYTHING,
  ...values
})
const tileNames = (values: Partial<AppState>, build: Partial<BuildConfig> = {}) =>
  permittedTiles(session(values), { ...buildNamed('retail'), ...build }).map(tile => tile.name)
const menuLabels = (values: Partial<AppState>) => menuEntries(session(values)).map(entry => entry.label)

describe('the tiles of the home screen', () => {
  it('are none after the logout, though the last user’s rights are still there', () => {
    expect(tileNames({ isLoggedIn: false })).toEqual([])
  })

  it.each<[string, Partial<AppState>, string[], string[]]>([
    ['a shop', {}, ['Items', 'Sales', 'Sale Returns', 'Purchases'], ['Restaurant', 'TakeAway', 'Menu Items']],
    [
      'a restaurant',
      { appType: 'restaurant', restaurant: true },
      ['Restaurant', 'TakeAway', 'Menu Items', 'TakeAway Returns'],
      ['Sales', 'Items']
    ],
    [
      'a lodge',
      { appType: 'lodging', restaurant: true },
      ['Customers'],
      ['Items', 'Purchases', 'Suppliers', 'Purchase Returns', 'Payments']
    ],
    ['a saloon', { appType: 'saloon' as AppName }, ['Sales'], ['Restaurant']],
    ['CRM', { appType: 'crm' }, ['CRM'], ['Settings', 'Sales']],
    ['a user without rights', { userEntitlements: {} }, ['Item Management'], ['Customers', 'Sales', 'Settings']],
    ['who may return but not sell', { userEntitlements: { sales: granted('makeReturn') } }, ['Sales'], ['Sale Returns']]
  ])('of %s', (_who, values, shown, hidden) => {
    const names = tileNames(values)
    expect(names).toEqual(expect.arrayContaining(shown))
    expect(names.filter(name => hidden.includes(name))).toEqual([])
  })

  it('have the database tools only in builds for development or with the time machine', () => {
    expect(tileNames({}, { bTimeMachine: true })).toContain('DB and TM')
    expect(tileNames({ userEntitlements: { backUpAndRestore: menu } })).toContain('DB and TM')
    expect(tileNames({ userEntitlements: { backUpAndRestore: menu } }, { appVersion: 'release' })).not.toContain(
      'DB and TM'
    )
  })
})

describe('the side menu', () => {
  it.each<[string, Partial<AppState>, string[], string[]]>([
    ['logged out', { isLoggedIn: false }, ['Dashboard'], ['Customers', 'Sales', 'Settings']],
    ['of a shop', {}, ['Items', 'Sales', 'Sale Returns', 'Item Management'], ['Restaurant', 'Take Away', 'Birthday']],
    [
      'of a restaurant',
      { appType: 'restaurant', restaurant: true },
      ['Restaurant', 'Take Away', 'Menu Items ', 'TakeAway Returns'],
      ['Sales']
    ],
    [
      'of CRM',
      { appType: 'crm' },
      ['Birthday', 'Settings', 'Purchases', 'Sale Returns'],
      ['Sales', 'Items', 'Reports', 'CRM']
    ]
  ])('%s', (_when, values, shown, hidden) => {
    const labels = menuLabels(values)
    expect(labels).toEqual(expect.arrayContaining(shown))
    expect(labels.filter(label => hidden.includes(label))).toEqual([])
  })
})

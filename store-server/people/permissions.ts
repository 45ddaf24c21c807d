import {
  RESTAURANT_MODULES,
  SHOP_MODULES,
  type ModuleDefinition,
  type ModuleName,
  type RightOf as RightForClients
} from '../../src/core/permissions'
import { userTypeOf, type AppType } from '../appTypes'
import type { ModulePermission, PermissionMap } from '../documents'

/** Rights of this server alone: it refuses what clients offer to everybody. */
export const OWN_RIGHTS = {
  customers: ['view'],
  reports: ['view'],
  payments: ['view'],
  crm: ['view'],
  applicationSettings: ['view'],
  itemManagement: ['view'],
  placeorder: ['view'],
  backUpAndRestore: ['takeBackUp', 'reset'],
  tables: ['view'],
  tableReservations: ['view']
} as const satisfies { [Module in ModuleName]?: readonly string[] }

type OwnRights = typeof OWN_RIGHTS
type RightOf<Module extends ModuleName> =
  RightForClients<Module> | (Module extends keyof OwnRights ? OwnRights[Module][number] : never)

/** "module.right", such as "employees.create". Nobody has a right of a module that the app type lacks. */
export type Right = { [Module in ModuleName]: `${Module}.${RightOf<Module>}` }[ModuleName]

type Kind = 'retail' | 'crm' | 'restaurant'

const kindOf = (appType: AppType): Kind =>
  appType === 'restaurant' ? 'restaurant' : userTypeOf(appType) === 'crm' ? 'crm' : 'retail'

type ByKind<Entry> = Record<Kind, Record<string, Entry>>

const withOwnRights = (modules: Record<string, ModuleDefinition>): Record<string, ModuleDefinition> =>
  Object.fromEntries(
    Object.entries(modules).map(([name, { desc, rights }]) => {
      const own: Partial<Record<string, readonly string[]>> = OWN_RIGHTS
      return [name, { desc, rights: [...(own[name] ?? []), ...rights] }]
    })
  )

const MODULES: ByKind<ModuleDefinition> = {
  retail: withOwnRights(SHOP_MODULES),
  crm: withOwnRights(SHOP_MODULES),
  restaurant: withOwnRights({ ...RESTAURANT_MODULES, ...SHOP_MODULES })
}

/** Each of these opens the tables, and so their orders: whoever takes a payment must see what is paid. */
export const TABLE_RIGHTS = ['tables.view', 'tables.takePayment', 'salesRestaurant.multiplePrintBill'] as const

/** What a named profile allows: whole modules, or some rights of one. */
type Profile = { [Module in ModuleName]?: readonly RightOf<Module>[] | 'all' }

const SHOP_PROFILES = {
  adminProfile: Object.fromEntries(Object.keys(MODULES.restaurant).map(name => [name, 'all'] as const)),
  cashierProfile: {
    sales: 'all',
    customers: ['view', 'create', 'update'],
    items: ['view'],
    payments: 'all',
    tables: 'all',
    takeAway: 'all',
    tableReservations: 'all'
  },
  managerProfile: {
    sales: 'all',
    customers: 'all',
    employees: ['view'],
    items: 'all',
    suppliers: 'all',
    purchases: 'all',
    reports: 'all',
    payments: 'all',
    crm: 'all',
    applicationSettings: ['view'],
    itemManagement: 'all',
    placeorder: 'all',
    tables: 'all',
    salesRestaurant: 'all',
    takeAway: 'all',
    tableReservations: 'all'
  },
  purchaseProfile: { items: ['view', 'create', 'update'], suppliers: 'all', purchases: 'all', placeorder: 'all' }
} satisfies Record<string, Profile>

const PROFILES: ByKind<Profile> = {
  retail: SHOP_PROFILES,
  // Its home screen offers campaigns to everybody.
  crm: Object.fromEntries(Object.entries(SHOP_PROFILES).map(([name, profile]) => [name, { ...profile, crm: 'all' }])),
  restaurant: {
    ...SHOP_PROFILES,
    waiterProfile: { tables: ['view'], tableReservations: 'all', customers: ['view', 'create'] }
  }
}

/** New employees start with the second profile. */
export const profileNames = (appType: AppType) => Object.keys(PROFILES[kindOf(appType)])

/** The permission map of a named profile; without a name the map that a new employee's own rights start from. */
export function profilePermissions(appType: AppType, profile = 'cashierProfile'): PermissionMap {
  const allowed: Partial<Record<string, readonly string[] | 'all'>> = PROFILES[kindOf(appType)][profile] ?? {}
  return Object.fromEntries(
    Object.entries(MODULES[kindOf(appType)]).map(([name, module]) => [
      name,
      modulePermission(module, allowed[name] ?? [])
    ])
  )
}

function modulePermission({ desc, rights }: ModuleDefinition, allowed: readonly string[] | 'all'): ModulePermission {
  const isAllowed = (right: string) => allowed === 'all' || allowed.includes(right)
  const named = Object.fromEntries(rights.map(right => [right, { allowed: isAllowed(right) }]))
  // The permission editor takes the keys from the fifth on as the module's rights.
  return {
    viewOnMenu: rights.some(isAllowed),
    allowAll: rights.every(isAllowed),
    allowNone: !rights.some(isAllowed),
    desc,
    ...named
  }
}

/** A module is on the menu only of who has a right in it, whatever was sent: the flag opens screens by itself. */
export const withTrueMenu = (permissions: PermissionMap): PermissionMap =>
  Object.fromEntries(
    Object.entries(permissions).map(([name, module]) => {
      const hasRights = Object.keys(module).some(right => isGranted(module, right))
      return [name, { ...module, viewOnMenu: module.viewOnMenu && hasRights }]
    })
  )

/** Those of `wanted` that none of the others has. */
export function rightsBeyond(wanted: PermissionMap, ...owned: PermissionMap[]): Right[] {
  const named = Object.entries(wanted).flatMap(([module, rights]) =>
    Object.keys(rights).map(right => `${module}.${right}` as Right)
  )
  return named.filter(right => hasRight(wanted, right) && !owned.some(map => hasRight(map, right)))
}

export function hasRight(permissions: PermissionMap, right: Right): boolean {
  const [module = '', name = ''] = right.split('.')
  return isGranted(permissions[module], name)
}

function isGranted(module: Partial<ModulePermission> | undefined, right: string): boolean {
  const entry = module?.[right]
  return typeof entry === 'object' && entry.allowed === true
}

import type { AppType } from '../appTypes'
import type { ModulePermission, PermissionMap } from '../documents'

interface ModuleRights {
  desc: string
  rights: readonly string[]
}

const RECORD_RIGHTS = ['view', 'create', 'update', 'delete'] as const

/** The modules of a shop and their rights, in the order in which the permission editor lists them. */
const SHOP_MODULES = {
  sales: { desc: 'Sell and take back goods', rights: ['makeSale', 'makeReturn'] },
  customers: { desc: 'Customers and what they owe', rights: RECORD_RIGHTS },
  employees: { desc: 'Employees and their permissions', rights: RECORD_RIGHTS },
  items: { desc: 'Items and stock', rights: RECORD_RIGHTS },
  suppliers: { desc: 'Suppliers and what they are owed', rights: RECORD_RIGHTS },
  purchases: { desc: 'Receive goods and send them back', rights: ['purchase', 'return'] },
  reports: { desc: 'Sales, stock, taxes and payments at a glance', rights: ['view'] },
  payments: { desc: 'Credit payments', rights: ['view'] },
  crm: { desc: 'Campaigns and promotions', rights: ['view'] },
  applicationSettings: { desc: 'Settings of the shop', rights: ['view', 'update'] },
  itemManagement: { desc: 'Categories, taxes, units and other master data', rights: ['view'] },
  placeorder: { desc: 'Orders to suppliers', rights: ['view'] },
  backUpAndRestore: { desc: 'Backups and resets', rights: ['takeBackUp', 'reset'] }
} as const satisfies Record<string, ModuleRights>

/** What a restaurant has besides. */
const RESTAURANT_MODULES = {
  tables: { desc: 'Tables and their orders', rights: ['view', 'takePayment'] },
  salesRestaurant: { desc: 'Bills of tables', rights: ['multiplePrintBill'] },
  takeAway: { desc: 'Sell and take back at the counter', rights: ['makeSale', 'makeReturn'] },
  tableReservations: { desc: 'Reservations of tables', rights: ['view'] }
} as const satisfies Record<string, ModuleRights>

const MODULES: Record<AppType, Record<string, ModuleRights>> = {
  retail: SHOP_MODULES,
  restaurant: { ...RESTAURANT_MODULES, ...SHOP_MODULES }
}

type Modules = typeof SHOP_MODULES & typeof RESTAURANT_MODULES
type RightOf<Module extends keyof Modules> = Modules[Module]['rights'][number]

/** "module.right", such as "employees.create". Nobody has a right of a module that the app type lacks. */
export type Right = { [Module in keyof Modules]: `${Module}.${RightOf<Module>}` }[keyof Modules]

/** What a named profile allows: whole modules, or some rights of one. */
type Profile = { [Module in keyof Modules]?: readonly RightOf<Module>[] | 'all' }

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

const PROFILES: Record<AppType, Record<string, Profile>> = {
  retail: SHOP_PROFILES,
  restaurant: {
    ...SHOP_PROFILES,
    waiterProfile: { tables: ['view'], tableReservations: 'all', customers: ['view', 'create'] }
  }
}

/** New employees start with the second profile. */
export const profileNames = (appType: AppType) => Object.keys(PROFILES[appType])

/** The permission map of a named profile; without a name the map that a new employee's own rights start from. */
export function profilePermissions(appType: AppType, profile = 'cashierProfile'): PermissionMap {
  const allowed: Partial<Record<string, readonly string[] | 'all'>> = PROFILES[appType][profile] ?? {}
  return Object.fromEntries(
    Object.entries(MODULES[appType]).map(([name, module]) => [name, modulePermission(module, allowed[name] ?? [])])
  )
}

function modulePermission({ desc, rights }: ModuleRights, allowed: readonly string[] | 'all'): ModulePermission {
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

export function hasRight(permissions: PermissionMap, right: Right): boolean {
  const [module = '', name = ''] = right.split('.')
  const entry = permissions[module]?.[name]
  return typeof entry === 'object' && entry.allowed === true
}

import type { ModulePermission, PermissionMap } from '../documents'

interface ModuleRights {
  desc: string
  rights: readonly string[]
}

const RECORD_RIGHTS = ['view', 'create', 'update', 'delete'] as const

/** The modules of a shop and their rights, in the order in which the permission editor lists them. */
const MODULES = {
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
} satisfies Record<string, ModuleRights>

type ModuleName = keyof typeof MODULES

/** What each named profile allows: whole modules, or some rights of one. */
const PROFILES: Record<string, Partial<Record<ModuleName, readonly string[] | 'all'>>> = {
  adminProfile: Object.fromEntries(Object.keys(MODULES).map(name => [name, 'all'])),
  cashierProfile: { sales: 'all', customers: ['view', 'create', 'update'], items: ['view'], payments: 'all' },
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
    placeorder: 'all'
  },
  purchaseProfile: { items: ['view', 'create', 'update'], suppliers: 'all', purchases: 'all', placeorder: 'all' }
}

/** New employees start with the second profile. */
export const profileNames = Object.keys(PROFILES)

/** The permission map of a named profile; without a name the map that a new employee's own rights start from. */
export function profilePermissions(profile = 'cashierProfile'): PermissionMap {
  const allowed = PROFILES[profile] ?? {}
  return Object.fromEntries(
    Object.entries(MODULES).map(([name, module]) => [name, modulePermission(module, allowed[name as ModuleName] ?? [])])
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

/** `right` is "module.right", such as "employees.create". */
export function hasRight(permissions: PermissionMap, right: string): boolean {
  const [module = '', name = ''] = right.split('.')
  const entry = permissions[module]?.[name]
  return typeof entry === 'object' && entry.allowed === true
}

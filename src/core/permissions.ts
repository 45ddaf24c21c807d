/**
 * The modules and rights that the client knows by name. The stand-in builds its permission maps from them:
 * `store-server/people/permissions.ts` says which profile has which right.
 */

export interface ModuleDefinition {
  desc: string
  rights: readonly string[]
}

const RECORD_RIGHTS = ['view', 'create', 'update', 'delete'] as const

/** The modules of a shop and their rights, in the order in which the permission editor lists them. */
export const SHOP_MODULES = {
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
} as const satisfies Record<string, ModuleDefinition>

/** What a restaurant has besides. */
export const RESTAURANT_MODULES = {
  tables: { desc: 'Tables and their orders', rights: ['view', 'takePayment'] },
  salesRestaurant: { desc: 'Bills of tables', rights: ['multiplePrintBill'] },
  takeAway: { desc: 'Sell and take back at the counter', rights: ['makeSale', 'makeReturn'] },
  tableReservations: { desc: 'Reservations of tables', rights: ['view'] }
} as const satisfies Record<string, ModuleDefinition>

type Modules = typeof SHOP_MODULES & typeof RESTAURANT_MODULES

export type ModuleName = keyof Modules
export type RightOf<Module extends ModuleName> = Modules[Module]['rights'][number]

/** "module.right", such as "employees.create". Nobody has a right of a module that the app type lacks. */
export type Right = { [Module in ModuleName]: `${Module}.${RightOf<Module>}` }[ModuleName]

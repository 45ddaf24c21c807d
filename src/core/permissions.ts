/**
 * The modules and rights that the client asks for. Every store server has them, and may have more of its own: the
 * stand-in's stand in `store-server/people/permissions.ts`, beside who has which.
 */

export interface ModuleDefinition {
  desc: string
  rights: readonly string[]
}

const RECORD_RIGHTS = ['view', 'create', 'update', 'delete'] as const
/** Such a module stands on the menu of a user, or does not. */
const MENU_ALONE = [] as const

/** The modules of a shop and their rights, in the order in which the permission editor lists them. */
export const SHOP_MODULES = {
  sales: { desc: 'Sell and take back goods', rights: ['makeSale', 'makeReturn'] },
  customers: { desc: 'Customers and what they owe', rights: ['create', 'update', 'delete'] },
  employees: { desc: 'Employees and their permissions', rights: RECORD_RIGHTS },
  items: { desc: 'Items and stock', rights: RECORD_RIGHTS },
  suppliers: { desc: 'Suppliers and what they are owed', rights: RECORD_RIGHTS },
  purchases: { desc: 'Receive goods and send them back', rights: ['purchase', 'return'] },
  reports: { desc: 'Sales, stock, taxes and payments at a glance', rights: MENU_ALONE },
  payments: { desc: 'Credit payments', rights: MENU_ALONE },
  crm: { desc: 'Campaigns and promotions', rights: MENU_ALONE },
  applicationSettings: { desc: 'Settings of the shop', rights: ['update'] },
  itemManagement: { desc: 'Categories, taxes, units and other master data', rights: MENU_ALONE },
  placeorder: { desc: 'Orders to suppliers', rights: MENU_ALONE },
  backUpAndRestore: { desc: 'Backups and resets', rights: MENU_ALONE }
} as const satisfies Record<string, ModuleDefinition>

/** What a restaurant has besides. */
export const RESTAURANT_MODULES = {
  tables: { desc: 'Tables and their orders', rights: ['takePayment'] },
  salesRestaurant: { desc: 'Bills of tables', rights: ['multiplePrintBill'] },
  takeAway: { desc: 'Sell and take back at the counter', rights: ['makeSale', 'makeReturn'] },
  tableReservations: { desc: 'Reservations of tables', rights: MENU_ALONE }
} as const satisfies Record<string, ModuleDefinition>

type Modules = typeof SHOP_MODULES & typeof RESTAURANT_MODULES

export type ModuleName = keyof Modules
export type RightOf<Module extends ModuleName> = Modules[Module]['rights'][number]

/** "module.right", such as "employees.create". Nobody has a right of a module that the app type lacks. */
export type Right = { [Module in ModuleName]: `${Module}.${RightOf<Module>}` }[ModuleName]

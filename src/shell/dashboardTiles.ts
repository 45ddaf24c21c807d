/** The tiles of the home screen. Their conditions differ from those of the menu on purpose. */
import type { AppState } from '../core/appState'
import type { BuildConfig } from '../core/buildConfig'
import { hasDemoTools } from '../common/navigation/screenAccess'
import { isAllowed, isOnMenu } from '../common/rights'

export interface Tile {
  name: string
  /** Key for the module dispatcher. */
  changeState: string
  icon: string
}

interface TileRow extends Omit<Tile, 'name'> {
  name: string | ((app: AppState) => string)
  isShown: (app: AppState, build: BuildConfig) => boolean
}

const SELLS_AT_A_TILL = ['retail', 'saloon']

const isNotLodging = (app: AppState) => app.appType !== 'lodging'
const maySellAndReturn = (app: AppState, module: 'sales' | 'takeAway') =>
  isAllowed(app, module, 'makeReturn') && isAllowed(app, module, 'makeSale')

const tiles: TileRow[] = [
  {
    name: 'Restaurant',
    changeState: 'iRestaurant',
    icon: 'restaurant',
    isShown: app => app.appType === 'restaurant' && (isOnMenu(app, 'tables') || isOnMenu(app, 'salesRestaurant'))
  },
  {
    name: 'TakeAway',
    changeState: 'iTakeAway',
    icon: 'takeout_dining',
    isShown: app => app.appType === 'restaurant' && isAllowed(app, 'takeAway', 'makeSale')
  },
  { name: 'Customers', changeState: 'iCustomers', icon: 'people', isShown: app => isOnMenu(app, 'customers') },
  { name: 'Employees', changeState: 'iEmployees', icon: 'badge', isShown: app => isOnMenu(app, 'employees') },
  {
    name: app => (app.appType === 'restaurant' ? 'Menu Items' : 'Items'),
    changeState: 'iItems',
    icon: 'sell',
    isShown: app => isOnMenu(app, 'items') && isNotLodging(app)
  },
  {
    name: 'Sales',
    changeState: 'iSales',
    icon: 'shopping_cart',
    isShown: app => SELLS_AT_A_TILL.includes(app.appType ?? '') && isOnMenu(app, 'sales')
  },
  {
    name: 'Purchases',
    changeState: 'iRecevings',
    icon: 'local_shipping',
    isShown: app => isAllowed(app, 'purchases', 'purchase') && isNotLodging(app)
  },
  {
    name: 'Suppliers',
    changeState: 'iSuppliers',
    icon: 'factory',
    isShown: app => isOnMenu(app, 'suppliers') && isNotLodging(app)
  },
  {
    name: app => `${app.restaurant ? 'TakeAway' : 'Sale'} Returns`,
    changeState: 'iSalesReturns',
    icon: 'assignment_return',
    isShown: app => (maySellAndReturn(app, 'sales') || maySellAndReturn(app, 'takeAway')) && isNotLodging(app)
  },
  {
    name: 'Purchase Returns',
    changeState: 'purchaseReturns',
    icon: 'keyboard_return',
    isShown: app => isAllowed(app, 'purchases', 'return') && isNotLodging(app)
  },
  { name: 'Reports', changeState: 'iReports', icon: 'bar_chart', isShown: app => isOnMenu(app, 'reports') },
  { name: 'CRM', changeState: 'promo', icon: 'campaign', isShown: app => isOnMenu(app, 'crm') },
  {
    name: 'Settings',
    changeState: 'iStoreConfig',
    icon: 'settings',
    isShown: app => isOnMenu(app, 'applicationSettings') && app.appType !== 'crm'
  },
  {
    name: 'Payments',
    changeState: 'payments',
    icon: 'payments',
    isShown: app => isOnMenu(app, 'payments') && isNotLodging(app)
  },
  {
    name: 'DB and TM',
    changeState: 'dbManagersAndTimeMachine',
    icon: 'storage',
    isShown: hasDemoTools
  },
  { name: 'Item Management', changeState: 'appSettingConfig', icon: 'category', isShown: () => true }
]

/** Without a login there is no tile, whatever the last user was allowed. */
export function permittedTiles(app: AppState, build: BuildConfig): Tile[] {
  if (!app.isLoggedIn || !app.userEntitlements) return []
  return tiles
    .filter(tile => tile.isShown(app, build))
    .map(({ name, changeState, icon }) => ({ name: typeof name === 'string' ? name : name(app), changeState, icon }))
}

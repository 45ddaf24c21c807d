/** The side menu, top to bottom. */
import type { AppState } from '../core/appState'
import type { ModuleName } from '../core/permissions'
import { isOnMenu } from '../common/rights'
import { CRM_ENTRIES } from '../crm/crmEntries'

declare module '../core/appState' {
  interface AppState {
    /** Puts the remote view on the menu of a device on a mobile network. No build sets it. */
    showIOT?: boolean
    Network_type?: string
  }
}

export interface MenuEntry {
  label: string
  icon: string
  /** Key for the module dispatcher. */
  key: string
}

interface MenuRow extends Omit<MenuEntry, 'label'> {
  label: string | ((app: AppState) => string)
  isShown: (app: AppState) => boolean
}

const isCrm = (app: AppState) => app.appType === 'crm'
const permitted = (module: ModuleName) => (app: AppState) => !isCrm(app) && isOnMenu(app, module)
const permittedInRestaurant = (module: ModuleName) => (app: AppState) =>
  app.restaurant === true && permitted(module)(app)

const REMOTE_VIEW = [
  'iotHome',
  'iotReports',
  'iotCustomers',
  'iotItems',
  'iotItemKits',
  'iotEmployees',
  'iotSuppliers',
  'iotGiftCards'
]
const isAway = (app: AppState) =>
  Boolean(app.showIOT) && !['wifi', 'none'].includes(app.Network_type ?? '') && !isCrm(app)

const rows: MenuRow[] = [
  { label: 'Dashboard', icon: 'dashboard', key: 'permitted_modules', isShown: () => true },

  ...CRM_ENTRIES.map(entry => ({ ...entry, isShown: isCrm })),

  { label: 'Restaurant', icon: 'restaurant', key: 'iRestaurant', isShown: permittedInRestaurant('tables') },
  { label: 'Take Away', icon: 'takeout_dining', key: 'iTakeAway', isShown: permittedInRestaurant('takeAway') },
  { label: 'Customers', icon: 'people', key: 'iCustomers', isShown: permitted('customers') },
  {
    label: app => (app.appType === 'restaurant' ? 'Menu Items ' : 'Items'),
    icon: 'sell',
    key: 'iItems',
    isShown: permitted('items')
  },
  { label: 'Place Orders', icon: 'playlist_add_check', key: 'app.ItemstoBordered', isShown: permitted('placeorder') },
  { label: 'Suppliers', icon: 'factory', key: 'iSuppliers', isShown: permitted('suppliers') },
  { label: 'Purchases', icon: 'local_shipping', key: 'iRecevings', isShown: app => isOnMenu(app, 'purchases') },
  {
    label: 'Purchase Returns',
    icon: 'keyboard_return',
    key: 'purchaseReturns',
    isShown: app => isOnMenu(app, 'purchases')
  },
  {
    label: app => `${app.restaurant ? 'TakeAway' : 'Sale'} Returns`,
    icon: 'assignment_return',
    key: 'iSalesReturns',
    isShown: app => isOnMenu(app, 'sales') || isOnMenu(app, 'takeAway')
  },
  { label: 'Reports', icon: 'pie_chart', key: 'iReports', isShown: permitted('reports') },
  {
    label: 'Sales',
    icon: 'shopping_cart',
    key: 'iSales',
    isShown: app => permitted('sales')(app) && app.appType !== 'restaurant'
  },
  { label: 'Payments', icon: 'payments', key: 'app.payments', isShown: permitted('payments') },
  { label: 'Employees', icon: 'badge', key: 'iEmployees', isShown: permitted('employees') },
  { label: 'CRM', icon: 'campaign', key: 'app.promo', isShown: permitted('crm') },
  { label: 'Item Management', icon: 'category', key: 'app.appSettingConfig', isShown: permitted('itemManagement') },
  { label: 'Settings', icon: 'settings', key: 'iStoreConfig', isShown: permitted('applicationSettings') },
  { label: 'Contact Support', icon: 'support_agent', key: 'isupport', isShown: permitted('applicationSettings') },

  ...REMOTE_VIEW.map(label => ({ label, icon: 'cloud', key: `app.${label}`, isShown: isAway }))
]

export function menuEntries(app: AppState): MenuEntry[] {
  return rows
    .filter(row => row.isShown(app))
    .map(({ label, icon, key }) => ({ label: typeof label === 'string' ? label : label(app), icon, key }))
}

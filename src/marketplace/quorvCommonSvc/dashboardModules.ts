/*
 * Builds the list of marketplace entries with name, icon, target state and a flag for whether to
 * show each. Entries that don't apply stay in the list with `isShown` false, so a caller has to
 * filter. The flags are worked out at the call and don't follow later changes of the app state.
 */
import type { Services } from '../../core/services'
import { marketplaceSettings } from './gateway'

export interface DashboardModule {
  name: string
  /** The marketplace's own screens are no part of this client. */
  stateToGo: string
  icon: string
  isShown: boolean
}

export function dashboardModules(services: Services): DashboardModule[] {
  const { appType, setType } = services.appState
  // Only an explicit `false` in `bLocalServer` switches this off; a missing value counts as local.
  const sendsInvoices =
    Boolean(marketplaceSettings(services).bEnableQuorvInvoices) && services.APPCONFIG.bLocalServer !== false
  return [
    { name: 'Market Status', stateToGo: 'app.quorvaneMarket', icon: 'check_box', isShown: setType !== 'crm' },
    { name: 'Pending Sales', stateToGo: 'app.quorvaneSalePending', icon: 'cloud_queue', isShown: appType !== 'crm' },
    { name: 'Connect Sales', stateToGo: 'app.quorvSales', icon: 'shopping_cart', isShown: sendsInvoices },
    { name: 'Payments', stateToGo: 'app.quorvPayments', icon: 'credit_card', isShown: true },
    { name: 'Scan History', stateToGo: 'app.quorvScans', icon: 'qr_code_scanner', isShown: true },
    { name: 'Connect QR Code', stateToGo: 'app.quorvConnectQR', icon: 'qr_code_scanner', isShown: true },
    { name: 'Activity Logs', stateToGo: 'app.quorvActivities', icon: 'leaderboard', isShown: true }
  ]
}

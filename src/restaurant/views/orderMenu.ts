import type { AppState } from '../../core/appState'
import type { TakeOrderScreen } from '../takeOrder/TakeOrderCntrlr'

/** The first entry of both menus of an order. */
export const customerEntry = (screen: TakeOrderScreen, app: AppState) => ({
  text: app.custName4order || 'Add Customer',
  icon: 'person',
  action: () => screen.addCustomer4order()
})

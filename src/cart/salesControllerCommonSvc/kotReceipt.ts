/** The kitchen's receipt of a table order, for phones that print by themselves. */
import type { Services } from '../../core/services'
import { noteOnOrder } from '../servedOrder'
import type { KitViews } from './kitViews'
import type { CartScreen } from './salesCartKit'

export interface KotReceipt {
  table_no?: number | string
  order_no?: number | string
  timeStamp?: Date
  employee?: object
  employeename?: string
  note?: string
  /** Sum of the quantities. */
  total?: number
  /** A dish with variants says which one is to be cooked. */
  cart: { name: string; quantity: number; skuName?: string; unit?: string }[]
}

export interface KotReceiptKit {
  kotReciptData: KotReceipt
  createKotReceiptModalInstance(): void
  closeKotReciptModel(): void
}

export function installKotReceipt(screen: CartScreen, services: Services, views: KitViews): void {
  const { appState, employeeDataSvc, navHandler } = services

  const members: KotReceiptKit = {
    kotReciptData: { cart: [] },

    createKotReceiptModalInstance() {
      const { cart, employee_id } = screen.serverSalesDataClone.salesData
      const employee = employee_id ? employeeDataSvc.getLoggedInEmployee(employee_id) : undefined
      screen.kotReciptData = {
        table_no: screen.saveTableOrderParams?.table_no,
        order_no: appState.currentTableOrder?.order_no,
        timeStamp: new Date(),
        employee,
        employeename: `${employee?.first_name ?? ''}${employee?.last_name ?? ''}`,
        note: noteOnOrder(appState.currentTableOrder),
        total: cart.reduce((sum, { quantity }) => sum + quantity, 0),
        cart: cart.map(({ name, quantity, skuName, unit }) => ({ name, quantity, unit, ...(skuName && { skuName }) }))
      }
      views.open('kotReceipt')
    },
    closeKotReciptModel() {
      views.close('kotReceipt')
      screen.clearSalesTxnData()
      if (appState.currentState === 'app.restkotcart' || appState.currentState === 'app.takeOrder') navHandler.pop()
    }
  }
  Object.assign(screen, members)
}

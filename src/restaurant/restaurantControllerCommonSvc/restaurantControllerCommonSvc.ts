/** The restaurant kit: what the tables screen and the take-order screens do with tables, orders and bills. */
import type { Services } from '../../core/services'
import type { SalesCartKit } from '../../cart/salesControllerCommonSvc/salesCartKit'
import type { CommonValidationKit } from '../../common/screenKit'
import type { SaveTableOrderParams } from '../takeOrderServerApis'
import { installBill, type BillKit } from './bill'
import { installCheckout, type CheckoutKit } from './checkout'
import { installFocus, type FocusKit } from './focus'
import { installKotSave, type KotSaveKit } from './kotSave'
import { installNewOrder, type NewOrderKit } from './newOrder'
import { installOpenOrders, type OpenOrdersKit } from './openOrders'
import { installTableActions, type TableActions } from './tableActions'
import { installUncalledMembers, type UncalledMembers } from './uncalledMembers'

export interface RestaurantKit
  extends TableActions, NewOrderKit, OpenOrdersKit, KotSaveKit, BillKit, CheckoutKit, FocusKit, UncalledMembers {}

/** How the kit sees a screen of tables. */
export type TablesScreen = RestaurantKit & CommonValidationKit

/** KOTs and bills need a screen that has the sales kit too, and these. */
export interface OrderHost {
  /** Absent until the order's KOTs were read. */
  kotnum4Order?: number
  saveTableOrderParams: SaveTableOrderParams
  onSuccesSaveEditKot(): unknown
  /** Both are called when a sale is done. `isCheckout`: it was no quick pay. */
  closeRestRefineModal?(isCheckout: boolean): unknown
  serchByKeyTable?(): unknown
}

export type OrderScreen = RestaurantKit & SalesCartKit & OrderHost

export interface RestaurantControllerCommonSvc {
  /** Installs the kit, the screen kit included. */
  getRestaurantCommonfunctions(screen: Partial<RestaurantKit>): void
}

const PARTS = [
  installFocus,
  installUncalledMembers,
  installTableActions,
  installNewOrder,
  installOpenOrders,
  installKotSave,
  installBill,
  installCheckout
]

export function restaurantControllerCommonSvc(services: Services): RestaurantControllerCommonSvc {
  return {
    getRestaurantCommonfunctions(partial) {
      const screen = partial as OrderScreen
      services.commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
      for (const install of PARTS) install(screen, services)
    }
  }
}

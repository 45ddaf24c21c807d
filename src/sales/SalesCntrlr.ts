/**
 * The retail sales screens: item grid, cart, payments and checkout. Each visit of each of them has
 * its own controller; what they share is the sale that the store server holds.
 */
import type { Services } from '../core/services'
import type { SalesCartHost, SalesCartKit } from '../cart/salesControllerCommonSvc/salesCartKit'
import type { ItemPagerKit, ItemSearchKit } from '../catalogue/itemsSearchPagination/itemsSearchPagination'
import type { ItemPages } from '../common/paging/pagingView'
import type { SaleCompletionKit } from './completion/salesTakeAwayCommonSvc'
import { installSalesHistory, type SalesHistory } from './history/salesHistory'
import type { SaleEdit } from '../bills/saleEdit'
import { installStoredSaleEdit } from './history/storedSaleEdit'
import type { AppPaymentKit, SubCategoryView } from './salesCommonExt'
import { installCheckoutEntries, type CheckoutEntries } from './screen/checkoutEntries'
import { installCounterOrders, type CounterOrders } from './screen/counterOrders'
import { installDelivery, type Delivery } from './screen/delivery'
import { installEntry } from './screen/entry'
import { installItemGrid, type ItemGrid } from '../till/itemGrid'
import { installLineViews, type LineViews } from './screen/lineViews'
import { installPaymentSteps, type PaymentSteps } from './screen/paymentSteps'
import { installSaleEmployee, type SaleEmployee } from './screen/saleEmployee'
import { installSaleRoad, type SaleRoad } from './screen/saleRoad'
import { installSuspendedActions, type SuspendedActions } from './screen/suspendedActions'
import { installUncalledMembers, type UncalledMembers } from './screen/uncalledMembers'

export interface SalesScreen
  extends
    Omit<SalesCartKit, keyof Own>,
    Omit<SalesCartHost, keyof Own | keyof SaleCompletionKit>,
    SaleCompletionKit,
    Omit<ItemSearchKit, keyof Own>,
    ItemPagerKit,
    ItemPages,
    Own {}

/** What the sales screens have of their own, or do otherwise than the kits. */
interface Own
  extends
    ItemGrid,
    LineViews,
    PaymentSteps,
    CheckoutEntries,
    SaleRoad,
    SaleEmployee,
    SuspendedActions,
    AppPaymentKit,
    SubCategoryView,
    Delivery,
    CounterOrders,
    SalesHistory,
    SaleEdit,
    UncalledMembers {
  showToast(message: string): void
}

const TOAST_MS = 1500

export function SalesCntrlr(screen: SalesScreen, services: Services): void {
  const { COMMONFUNC, categoryRegistry, itemsSearchPagination, salesControllerCommonSvc, salesTakeAwayCommonSvc } =
    services
  salesControllerCommonSvc.getSalesCartfunctions(screen)
  salesTakeAwayCommonSvc.salesRetailCommonFunction(screen)
  services.salesCommonExt.salesCommonFuncExt(screen)
  itemsSearchPagination.handleSearch(screen)
  itemsSearchPagination.handlePagination(screen)
  COMMONFUNC.pagingView(screen, categoryRegistry)

  screen.showToast = message => void screen.showFlashMessage(message, true, TOAST_MS)
  installItemGrid(screen, services)
  installLineViews(screen, services)
  installPaymentSteps(screen, services)
  installCheckoutEntries(screen, services)
  installSaleRoad(screen, services)
  installSaleEmployee(screen, services)
  installSuspendedActions(screen, services)
  installDelivery(screen, services)
  installCounterOrders(screen, services)
  installSalesHistory(screen, services)
  installStoredSaleEdit(screen, services)
  installUncalledMembers(screen, services)
  installEntry(screen, services)
}

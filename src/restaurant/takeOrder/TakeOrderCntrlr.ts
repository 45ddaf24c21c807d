/**
 * The six screens of a table's order: dishes, KOT cart, KOT page, bill, payments and checkout. Each
 * visit has its own controller; what they share is the order in hand and the store server's cart.
 */
import type { Services } from '../../core/services'
import type { SalesCartKit } from '../../cart/salesControllerCommonSvc/salesCartKit'
import type { ItemPagerKit, ItemSearchKit } from '../../catalogue/itemsSearchPagination/itemsSearchPagination'
import type { ItemPages } from '../../common/paging/pagingView'
import { installItemGrid, type ItemGrid } from '../../till/itemGrid'
import type { OrderHost, RestaurantKit } from '../restaurantControllerCommonSvc/restaurantControllerCommonSvc'
import { installEditKotPicker, type EditKotPicker } from './editKotPicker'
import { enterOrderScreen } from './entry'
import { installKotList, type KotList } from './kotList'
import { installKotSending, type KotSending } from './kotSending'
import { installOrderCart, type OrderCart } from './orderCart'
import { installOrderCustomer, type OrderCustomer } from './orderCustomer'
import { installOrderPayments, type OrderPayments } from './orderPayments'
import { installParkOrder } from './parkOrder'
import { installSplitBill, type SplitBill } from './splitBill'
import { installUncalledMembers, type UncalledMembers } from './uncalledMembers'

interface Own
  extends
    ItemGrid,
    OrderCart,
    OrderCustomer,
    KotSending,
    KotList,
    OrderPayments,
    SplitBill,
    EditKotPicker,
    UncalledMembers {}

export interface TakeOrderScreen
  extends
    Omit<RestaurantKit, keyof SalesCartKit | keyof Own>,
    Omit<SalesCartKit, keyof ItemGrid>,
    Omit<OrderHost, keyof Own>,
    Omit<ItemSearchKit, keyof ItemGrid>,
    ItemPagerKit,
    ItemPages,
    Own {}

const PARTS = [
  installItemGrid,
  installOrderCart,
  installOrderCustomer,
  installKotSending,
  installKotList,
  installOrderPayments,
  installSplitBill,
  installEditKotPicker,
  installParkOrder,
  installUncalledMembers
]

/** A waiter knows the dish, and not where it stands in the menu. */
function searchWholeMenu(screen: TakeOrderScreen): void {
  const { onSearch } = screen
  screen.onSearch = () => {
    Object.assign(screen, { selectedCategoryId: undefined, selected_subCat: undefined, selected_catName: '' })
    onSearch()
  }
}

export function TakeOrderCntrlr(screen: TakeOrderScreen, services: Services): void {
  const { categoryRegistry, COMMONFUNC, itemsSearchPagination, takeOrderDataSvc } = services
  services.restaurantControllerCommonSvc.getRestaurantCommonfunctions(screen)
  services.salesControllerCommonSvc.getSalesCartfunctions(screen)
  screen.serverSalesDataClone = takeOrderDataSvc.getserverCart()
  screen.searchText = takeOrderDataSvc.getsearchText()
  screen.saveTableOrderParams = takeOrderDataSvc.getsaveTableOrderParams()
  itemsSearchPagination.handleSearch(screen)
  itemsSearchPagination.handlePagination(screen)
  COMMONFUNC.pagingView(screen, categoryRegistry)

  for (const install of PARTS) install(screen, services)
  searchWholeMenu(screen)
  enterOrderScreen(screen, services)
}

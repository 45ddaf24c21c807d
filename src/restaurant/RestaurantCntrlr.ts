/** The tables screen: a card for each table, kept live by the tables' documents. */
import type { Services } from '../core/services'
import { completionMark } from '../cart/completionMark'
import { resumeUnsentDishes } from '../cart/unsentDishes'
import type { TablesScreen } from './restaurantControllerCommonSvc/restaurantControllerCommonSvc'
import type { TableEntry } from './restaurantDataSvc/tableEntry'

export interface RestaurantScreen extends TablesScreen {
  /** Opens the table's details. */
  takeOrder4ThisTable(table: TableEntry): void
}

/**
 * The common functions go onto the screen first, because the steps below use members that are not
 * set here, such as `focusToSearch` and `handleError`.
 */
export function RestaurantCntrlr(screen: RestaurantScreen, services: Services): void {
  const { appState, GOBACK, modalViews, restaurantControllerCommonSvc } = services
  restaurantControllerCommonSvc.getRestaurantCommonfunctions(screen)
  GOBACK.backButtonHandle()

  screen.thisTableOrderDetails = modalViews.create('Restaurant/tablesdetails', screen)
  screen.takeOrder4ThisTable = ({ table_no }) => {
    // The number is set on the screen and in the app's state before the details are shown, so that
    // they open for the chosen table.
    screen.TableStruct1.table_no = appState.currentTableNo = table_no
    screen.thisTableOrderDetails?.show()
  }
  screen.focusToSearch()
  // Neither this check nor the resuming of unsent dishes is awaited, so the screen is usable
  // meanwhile.
  void completionMark(services, 'KOT').tellIfLeft(screen)
  resumeUnsentDishes(services).catch(screen.handleError)
}

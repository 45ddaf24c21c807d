/** The orders that a table has: changing one, cancelling one. */
import type { Services } from '../../core/services'
import { isAdministrator } from '../../common/rights'
import type { TableEntry } from '../restaurantDataSvc/tableEntry'
import { defineLive } from '../screenParts'
import type { TableNo } from '../tableDocument'
import type { TablesScreen } from './restaurantControllerCommonSvc'

export interface LiveTables {
  readonly tablesData: readonly TableEntry[]
  /** The table that was opened last; nothing once it is deleted. */
  readonly thisTable?: TableEntry
}

export interface OpenOrdersKit extends LiveTables {
  isOrderPrintBillDone(orderNo?: number | ''): boolean
  /** Once the bill of an order is printed, only the administrator may change the order. */
  canChangeOrder(orderNo?: number | ''): boolean
  /** Asks also in easy process. */
  deleteOrderConfirm(tableNo: TableNo, orderNo: number): Promise<void>
  deleteOrdersOfTable(tableNo: TableNo, orderNo: number): Promise<void>
  deleteTableOrderSuccs(): void
  /** Drops the order in hand. The store server keeps an order that has KOTs. */
  deletePresentOrder(): Promise<void>
}

export const CANCEL_ORDER = ['Are you sure you want to Cancel Order?', 'Clear Cart'] as const

export function followTables(screen: LiveTables, { orderInHand, restaurantDataSvc }: Services): void {
  defineLive(screen, { tablesData: () => restaurantDataSvc.gettablesData(), thisTable: () => orderInHand.liveTable() })
}

export function installOpenOrders(screen: TablesScreen, services: Services): void {
  const { appState, orderInHand, restaurantDataSvc, takeOrderServerApis } = services

  const members: Omit<OpenOrdersKit, keyof LiveTables> = {
    isOrderPrintBillDone: orderNo => screen.thisTable?.printedOrders?.includes(Number(orderNo)) ?? false,
    canChangeOrder: orderNo => !screen.isOrderPrintBillDone(orderNo) || isAdministrator(appState),
    async deleteOrderConfirm(tableNo, orderNo) {
      if (await screen.confirmLoss(...CANCEL_ORDER)) await screen.deleteOrdersOfTable(tableNo, orderNo)
      else screen.deleteScreen = false
    },
    deleteOrdersOfTable: (tableNo, orderNo) =>
      screen.runAlone(async () => {
        await restaurantDataSvc.deleteOrdersOfTable(tableNo, orderNo)
        screen.deleteTableOrderSuccs()
      }),
    deleteTableOrderSuccs: () => void (screen.thisTableOrderDetails?.isShown || screen.focusToSearch()),
    async deletePresentOrder() {
      const key = orderInHand.key()
      if (key.table_no && key.order_no) await takeOrderServerApis.deletePresentOrderApi(key).catch(screen.handleError)
    }
  }
  Object.assign(screen, members)
  followTables(screen, services)
}

/**
 * Members that the tables screen promises, but that no template and no other member calls: a change made here shows
 * nowhere. The list of parked sales that a cart opens is in `cart/salesControllerCommonSvc/suspend.ts`.
 */
import type { Services } from '../../core/services'
import { parkedSales, type ParkedAnswer } from '../../cart/parkedSales'
import type { SuspendedSale } from '../../cart/salesServerApis'
import type { TablesScreen } from './restaurantControllerCommonSvc'

export interface UncalledMembers {
  /** What redeeming a gift card pays with. */
  payType: { type: string }
  suspendedSalesList: SuspendedSale[]

  currentTime(): number
  /** @unused */
  reSetSearchBar4Restaurant(): void
  openSuspendedSales(): Promise<void>
  getSuspendedSalesSuccs(answer: ParkedAnswer): void
}

export function installUncalledMembers(screen: TablesScreen, { restaurantDataSvc }: Services): void {
  const members: UncalledMembers = {
    payType: { type: 'Gift Card' },
    suspendedSalesList: [],

    currentTime: () => Date.now(),
    reSetSearchBar4Restaurant: () => screen.cleanSearchBox(),
    openSuspendedSales: () =>
      screen.runAlone(async () => screen.getSuspendedSalesSuccs(await restaurantDataSvc.allSuspendedSalesApi())),
    getSuspendedSalesSuccs: answer => void (screen.suspendedSalesList = parkedSales(answer))
  }
  Object.assign(screen, members)
}

/** Parked sales: parking the sale in progress, and taking one up again. */
import type { Services } from '../../core/services'
import {
  dispatchOf,
  hasUniqueUnits,
  holdsSomething,
  lostPayments,
  parkCart,
  parkedInWords,
  saleInWords
} from '../cartHandover'
import { parkedSales, type ParkedAnswer } from '../parkedSales'
import type { SuspendedSale } from '../salesServerApis'
import { leaveSaleStep } from './cancel'
import { forgetSaleDetails } from './checkoutDetails'
import type { KitViews } from './kitViews'
import type { CartScreen } from './salesCartKit'
import { showOtherSale } from './showAnswer'

export interface SuspendKit {
  suspendedSalesList: SuspendedSale[]

  /** Asks first. Serialised units can't be parked: such a sale can only be cancelled. */
  suspendSaleConfirm(): Promise<void>
  suspendSale(): Promise<void>
  openSuspendedSales(): Promise<void>
  getSuspendedSalesSuccs(answer: ParkedAnswer): void
  closeSusSales(): void
  confirmUnsuspendSale(saleId: number): void
  unSuspendSale(saleId: number): Promise<void>
  confirmDeleteSuspendedSale(saleId: number): Promise<void>
  deleteSuspendedSale(saleId: number): Promise<void>
}

const PARKED_SHOWN_MS = 4000

export function installSuspend(screen: CartScreen, services: Services, views: KitViews): void {
  const { salesServerApis } = services
  const shownSale = () => screen.serverSalesDataClone.salesData

  const members: SuspendKit = {
    suspendedSalesList: [],

    async suspendSaleConfirm() {
      if (!hasUniqueUnits(shownSale())) {
        return screen.confirmPopup('Are you sure you want to Suspend this Sale?', 'Suspend Sale', () =>
          screen.runAlone(() => screen.suspendSale())
        )
      }
      const question = 'Sale With Unique Items Cannot be suspended , You want to cancel the sale?'
      if (await screen.confirmLoss(question, 'Warning')) await screen.clearCart()
    },
    async suspendSale() {
      const parked = parkedInWords(services, shownSale())
      const park = () => salesServerApis.suspendSalesApi(dispatchOf(services))
      if (!(await showOtherSale(screen, services, park))) return
      leaveSaleStep(services)
      services.toast.show(parked, PARKED_SHOWN_MS)
    },
    async openSuspendedSales() {
      try {
        screen.getSuspendedSalesSuccs(await salesServerApis.allSuspendedSalesApi())
      } catch (error) {
        screen.handleError(error)
      }
    },
    getSuspendedSalesSuccs(answer) {
      screen.suspendedSalesList = parkedSales(answer)
      views.open('suspendedSales')
    },
    closeSusSales: () => views.close('suspendedSales'),
    async confirmUnsuspendSale(saleId) {
      const question = 'Are you sure you want to Unnsuspend the sale?'
      const canBeParked = holdsSomething(shownSale()) && !hasUniqueUnits(shownSale())
      const parked = canBeParked ? `\n${saleInWords(services, shownSale())} is parked for it.` : ''
      if (await screen.confirmStep(question + parked, 'Unsuspend sale'))
        await screen.runAlone(() => screen.unSuspendSale(saleId))
    },
    async unSuspendSale(saleId) {
      // The resumed sale takes the place of the one in the cart.
      const isFree = await screen.changeSale(async () => {
        if (await parkCart(services)) forgetSaleDetails(screen, services)
        return true
      })
      const resume = () => salesServerApis.unSuspendSalesApi({ suspended_sale_id: saleId })
      // It may be resumed all the same, or by another till: the list on show is an old one.
      if (!isFree || !(await showOtherSale(screen, services, resume))) return screen.openSuspendedSales()
      screen.closeSusSales()
      screen.resetFocusToSearch()
    },
    async confirmDeleteSuspendedSale(saleId) {
      const { payments_total } = screen.suspendedSalesList.find(({ sale_id }) => sale_id === saleId) ?? {}
      const question = `Are you sure of deleting this sale?${lostPayments(services, payments_total)}`
      if (await screen.confirmLoss(question, 'Confirmation'))
        await screen.runAlone(() => screen.deleteSuspendedSale(saleId))
    },
    async deleteSuspendedSale(saleId) {
      try {
        await salesServerApis.deleteSuspendedSale({ suspended_sale_id: saleId })
        screen.closeSusSales()
        // The sale in progress is another one, and stays as it is.
        await screen.initSalesCntlr()
      } catch (error) {
        screen.handleError(error)
      }
    }
  }
  Object.assign(screen, members)
}

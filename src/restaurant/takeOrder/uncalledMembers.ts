/**
 * Members that these screens promise, but that no template and no other member calls: a change made here shows
 * nowhere. The categories on the screen come from `till/itemGrid.ts`.
 */
import type { Services } from '../../core/services'
import type { CategoryEntry } from '../../catalogue/categoryRegistry'
import type { TakeOrderScreen } from './TakeOrderCntrlr'

export interface UncalledMembers {
  /** What `getItems` has listed so far. */
  listedCategories: CategoryEntry[]
  moreLabel: string
  showKOTdetailsInCart: boolean
  otgPriceLessDnCost?: boolean

  /** @unused */
  getItems(): void
  /** @unused */
  syncServerConfig(config: { configData: { key: string; value: unknown }[] }): void
  /** @unused For the price that is being asked for. */
  checkIsOtgPriceLess(price: number): void
  /** @unused */
  noItemsToBillAlertPopup(): void
  /** @unused */
  showKOTdetails(isShown: boolean): void
  setInvoiceNumberEnabledApi(isEnabled: boolean): Promise<void>
  setInvoiceNumberApi(invoiceNumber: number | string): Promise<void>
}

const CATEGORIES_AT_ONCE = 10

export function installUncalledMembers(screen: TakeOrderScreen, services: Services): void {
  const { itemDataSvc, salesServerApis, takeOrderDataSvc } = services

  const members: UncalledMembers = {
    listedCategories: [],
    moreLabel: 'Show more',
    showKOTdetailsInCart: false,

    getItems() {
      const from = screen.listedCategories.length
      const more = Object.values(itemDataSvc.getCategoryItemList()).slice(from, from + CATEGORIES_AT_ONCE)
      screen.listedCategories.push(...more)
      screen.moreLabel = more.length === CATEGORIES_AT_ONCE ? 'Show more' : "That's it"
    },
    syncServerConfig({ configData }) {
      Object.assign(
        takeOrderDataSvc.getserverConfigs(),
        Object.fromEntries(configData.map(({ key, value }) => [key, value]))
      )
    },
    checkIsOtgPriceLess: price => void (screen.otgPriceLessDnCost = price < (screen.OTGItem?.purchasePrice ?? 0)),
    noItemsToBillAlertPopup: () => void screen.confirmStep("No Kot's Placed", 'No Items to Make Bill'),
    showKOTdetails: isShown => void (screen.showKOTdetailsInCart = !isShown),
    setInvoiceNumberEnabledApi: sales_invoice_number_enabled =>
      screen.runAlone(() => salesServerApis.setInvoiceNumberEnabledApi({ sales_invoice_number_enabled })),
    setInvoiceNumberApi: sales_invoice_number =>
      screen.runAlone(() => salesServerApis.setInvoiceNumberApi({ sales_invoice_number }))
  }
  Object.assign(screen, members)
}

/**
 * The client's side of the purchase that the store server holds, as one kit for a screen. Each of its
 * jobs is a file beside this one.
 */
import { kitViews } from '../../cart/salesControllerCommonSvc/kitViews'
import type { Services } from '../../core/services'
import { installAddItem } from './addItem'
import { installCancel } from './cancel'
import { installCartSync } from './cartSync'
import { installCompletion } from './completion'
import { installDiscounts } from './discounts'
import { installKeyboardSearch } from './keyboardSearch'
import { installLineEdit } from './lineEdit'
import { installPayments } from './payments'
import { TEMPLATES, type PurchaseKit, type SharedRecords } from './purchaseKit'
import { installRemoveItem } from './removeItem'
import { installSupplier } from './supplier'
import { installUniqueNumbers } from './uniqueNumbers'

export interface ReceivingsControllerCommonSvc {
  /** Installs the screen kit and the item editor too. A controller calls it first, once a visit. */
  getReceivingsControllerfunctions(screen: object): void
}

const JOBS = [
  installCartSync,
  installAddItem,
  installRemoveItem,
  installKeyboardSearch,
  installLineEdit,
  installUniqueNumbers,
  installDiscounts,
  installSupplier,
  installPayments,
  installCompletion,
  installCancel
]

export function receivingsControllerCommonSvc(services: Services): ReceivingsControllerCommonSvc {
  return {
    getReceivingsControllerfunctions(host) {
      const { itemDataSvc, itemsCommonDataSvc, receivingDataSvc: shared } = services
      const screen = host as PurchaseKit
      itemsCommonDataSvc.loadScopeWithItemsCommonFunctions(host)
      const records: SharedRecords = {
        serverReceiveDataClone: shared.getReceivingsCartDataStruct(),
        paymentParams: shared.getpaymentParamsStruct(),
        add2CartParams: shared.getadd2CartParamsStruct(),
        changeModeParams: shared.getchangeModeParamsStruct(),
        searchText: shared.getSearchTextObj(),
        itemsList: itemDataSvc.getAllItems(),
        only_sale_check: true
      }
      Object.assign(screen, records, { bPurchaseOn: true })
      const views = kitViews(screen, services, TEMPLATES)
      for (const install of JOBS) install(screen, services, views)
    }
  }
}

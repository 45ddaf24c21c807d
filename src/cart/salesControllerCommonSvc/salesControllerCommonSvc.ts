/**
 * The sales kit: it turns a screen into a client of the sale that the store server holds. The
 * screen sends one call for each change and shows the sale that comes back.
 */
import type { Services } from '../../core/services'
import { installAddItem } from './addItem'
import { installApplySale } from './applyServerSale'
import { installBatches } from './batches'
import { installCancel } from './cancel'
import { installChangedElsewhere } from './changedElsewhere'
import { enterDetails, newCheckoutRecord } from './checkoutDetails'
import { installCustomer } from './customer'
import { installDiscount } from './discount'
import { installDispatchAddress } from './dispatchAddress'
import { installFocus } from './focus'
import { installItemViews } from './itemViews'
import { kitViews, SALE_TEMPLATES } from './kitViews'
import { installKotReceipt } from './kotReceipt'
import { installLineEdits } from './lineEdits'
import { installLostAnswers } from './lostAnswers'
import { installNewItem } from './newItem'
import { installOnTheGoPrice } from './onTheGoPrice'
import { installPaperCopies } from './paperCopies'
import { installPayments } from './payments'
import { installQuickPay } from './quickPay'
import { installReceipt } from './receipt'
import { installSale } from './sale'
import type { CartScreen } from './salesCartKit'
import { installSalesSettings } from './salesSettings'
import { installStockWarnings } from './stockWarnings'
import { installStoredSale } from './storedSale'
import { installSuspend } from './suspend'
import { installUnderWay } from './underWay'
import { installUniqueUnits } from './uniqueUnits'
import { installWalkIn } from './walkIn'
import { installWeighing } from './weighing'

export interface SalesControllerCommonSvc {
  /** Installs the kit, the screen kit included. Each controller calls it first, once a visit. */
  getSalesCartfunctions(screen: Partial<CartScreen>): void
  /** Empties name and numbers of the walk-in customer on the screen that was equipped last. */
  resetCustomerdata(): void
}

declare module '../../core/appEvents' {
  interface AppEvents {
    /** A user of the marketplace has scanned the bill. */
    scanQuorvQRAdd: { quorvNumber?: string | number; nickName?: string; phone?: string }
  }
}

const PARTS = [
  installChangedElsewhere,
  installFocus,
  installUnderWay,
  installSale,
  installApplySale,
  installItemViews,
  installAddItem,
  installBatches,
  installOnTheGoPrice,
  installUniqueUnits,
  installNewItem,
  installLineEdits,
  installStockWarnings,
  installWeighing,
  installDiscount,
  installCustomer,
  installWalkIn,
  installDispatchAddress,
  installPayments,
  installQuickPay,
  installLostAnswers,
  installReceipt,
  installPaperCopies,
  installKotReceipt,
  installCancel,
  installSuspend,
  installStoredSale,
  installSalesSettings
]

export function salesControllerCommonSvc(services: Services): SalesControllerCommonSvc {
  let equipped: CartScreen | undefined
  services.appEvents.on(
    'scanQuorvQRAdd',
    ({ quorvNumber, nickName, phone }) => void equipped?.setInvoiceQuorvId(quorvNumber, nickName, phone)
  )

  return {
    getSalesCartfunctions(partial) {
      const screen = partial as CartScreen
      services.commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
      screen.tmpInvoiceCustomerDetails = newCheckoutRecord()
      const views = kitViews(screen, services, SALE_TEMPLATES)
      for (const install of PARTS) install(screen, services, views)
      equipped = screen
    },
    resetCustomerdata() {
      if (equipped)
        enterDetails(equipped, services, { quorvId: '', invoiceCustomerName: '', invoiceCustomerNumber: '' })
    }
  }
}

/** The sale completion kit: it turns the cart into a stored sale, and does on the device what follows a sale. */
import type { CartScreen } from '../../cart/salesControllerCommonSvc/salesCartKit'
import type { Services } from '../../core/services'
import type { AppPaymentKit } from '../salesCommonExt'
import { installAfterSale, type AfterSaleKit } from './afterSale'
import { installCheckout, type CheckoutKit } from './checkout'
import { installDeliveryOrders, type DeliveryOrderKit } from './deliveryOrders'

export interface SaleCompletionKit extends CheckoutKit, AfterSaleKit, DeliveryOrderKit {}

/** The kit works on a screen that has the sales kit already. */
export type CompletionScreen = SaleCompletionKit &
  CartScreen &
  Pick<AppPaymentKit, 'bRequestQuorvPay' | 'quorvPaymentId'>

export interface SalesTakeAwayCommonSvc {
  salesRetailCommonFunction(screen: object): void
}

export function salesTakeAwayCommonSvc(services: Services): SalesTakeAwayCommonSvc {
  return {
    salesRetailCommonFunction(partial) {
      const screen = partial as CompletionScreen
      installCheckout(screen, services)
      installAfterSale(screen, services)
      installDeliveryOrders(screen, services)
    }
  }
}

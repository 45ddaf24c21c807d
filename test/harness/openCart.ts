/** The cart's kit on a bare screen, without any controller. A whole till is opened by openTill. */
import { reactive } from 'vue'
import type { Services } from '../../src/core/services'
import type { CartScreen } from '../../src/cart/salesControllerCommonSvc/salesCartKit'

export function openCart(services: Services, own: Partial<CartScreen> = {}): CartScreen {
  const screen = reactive({} as CartScreen)
  services.salesControllerCommonSvc.getSalesCartfunctions(screen)
  screen.callAddPaymentApi = async payment =>
    screen.syncServerResult(await services.salesServerApis.addPaymentApi(payment))
  return Object.assign(screen, own)
}

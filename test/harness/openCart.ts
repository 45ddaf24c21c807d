/** For tests: a cashier at the test shop, with the sales kit on a screen. */
import { reactive } from 'vue'
import { linkToShop, logIn } from './linkToShop'
import { createTestServices } from './testServices'
import type { StoreServer } from '../../store-server/storeServer'
import type { Services } from '../../src/core/services'
import type { CartScreen } from '../../src/cart/salesControllerCommonSvc/salesCartKit'

export async function signInAtShop(server: StoreServer, replaced: Partial<Services> = {}): Promise<Services> {
  const services = createTestServices(replaced)
  await linkToShop(services, server)
  void [services.AppSettingDataSvc, services.customerDataSvc, services.itemDataSvc, services.settingsDataSvc]
  await logIn(services)
  return services
}

export function openCart(services: Services, own: Partial<CartScreen> = {}): CartScreen {
  const screen = reactive({} as CartScreen)
  services.salesControllerCommonSvc.getSalesCartfunctions(screen)
  screen.callAddPaymentApi = async payment =>
    screen.syncServerResult(await services.salesServerApis.addPaymentApi(payment))
  return Object.assign(screen, own)
}

/** To whom goods are to be sent, and the orders that are on their way. */
import type { Popover } from '../common/overlays/modalViews'
import type { Services } from '../core/services'
import type { CustomerKit } from '../customers/customerControllerCommonSvc'
import { installDeliveryCustomers, type DeliveryCustomers } from './deliveryCustomers'
import { installOpenOrders, type OpenOrders } from './openOrders'

export interface HomeDeliveryScreen extends CustomerKit, DeliveryCustomers, OpenOrders {
  popover: Popover
}

export function HomeDeliveryRetailCntrlr(screen: HomeDeliveryScreen, services: Services): void {
  services.customerControllerCommonSvc.loadApis(screen)
  installDeliveryCustomers(screen, services)
  installOpenOrders(screen, services)

  services.GOBACK.backButtonHandle()
  screen.popover = services.modalViews.createPopover('HomeDelivery/homedeliveryPopOver', screen)
  screen.afterCreation = ({ phone_number, first_name }) => void (screen.search = phone_number || first_name || '')
}

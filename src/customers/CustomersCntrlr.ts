/** The shop's customers: to look up, to enter, and to pick one for a sale, an order or a payment. */
import type { Services } from '../core/services'
import type { Popover } from '../common/overlays/modalViews'
import type { CustomerKit } from './customerControllerCommonSvc'
import { installCustomerList, type CustomerListKit } from './list/customerList'
import { installCustomerPicks, type CustomerPicksKit } from './list/customerPicks'

export interface CustomersScreen extends CustomerKit, CustomerListKit, CustomerPicksKit {
  popover: Popover
}

export function CustomersCntrlr(screen: CustomersScreen, services: Services): void {
  const { customerControllerCommonSvc, GOBACK, modalViews } = services
  customerControllerCommonSvc.loadApis(screen)
  installCustomerPicks(screen, services)
  installCustomerList(screen, services)

  GOBACK.backButtonHandle()
  screen.popover = modalViews.createPopover('Customers/customerPopOver', screen)
  // The new customer is the one wanted: the list shows it as soon as it has come back from the shop.
  screen.afterCreation = ({ phone_number, first_name }) => screen.showAllCustomer(phone_number || first_name)
}

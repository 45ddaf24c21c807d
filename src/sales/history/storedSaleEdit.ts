/** After a change of a stored sale the history is read again. */
import { installSaleEdit } from '../../bills/saleEdit'
import type { Services } from '../../core/services'
import type { SalesScreen } from '../SalesCntrlr'

const MESSAGE_MS = 2000

export function installStoredSaleEdit(screen: SalesScreen, services: Services): void {
  screen.customersList = services.customerDataSvc.getAllCustomers()
  installSaleEdit(screen, services, services.salesServerApis, message => {
    if (message) screen.showFlashMessage(message, true, MESSAGE_MS)
    return screen.getTakings()
  })
}

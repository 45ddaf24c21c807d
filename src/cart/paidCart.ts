/**
 * What is paid for the cart in progress stands on the device too. A store server that has started anew knows nothing
 * of it, and a table's bill is not given back after a reload: the next login tells of the money.
 */
import { watch } from 'vue'
import type { Services } from '../core/services'
import type { SaleState } from './serverSale'

const markOf = ({ APPCONFIG, appState }: Services) =>
  `paidCart_${APPCONFIG.serverSerialNumber}_${appState.loggedInEmployeeId}`

/** A logout empties what is shown, and not the cart. */
export function rememberPayments(services: Services, shown: SaleState): void {
  const { appLifetime, appState, deviceStorage, loggerSvc } = services
  const stop = watch(
    () => shown.salesData.payments_total,
    paid => {
      if (!appState.isLoggedIn) return
      const marked =
        paid > 0 ? deviceStorage.set(markOf(services), String(paid)) : deviceStorage.remove(markOf(services))
      marked.catch(error => loggerSvc.error(`The mark of a payment: ${String(error)}`))
    }
  )
  appLifetime.onStop(stop)
}

export async function tellOfLostPayments(services: Services): Promise<void> {
  const { deviceStorage, displayFilters, popups, salesServerApis } = services
  const paid = Number(await deviceStorage.get(markOf(services)))
  if (!paid) return
  const sale = await salesServerApis.getSalesApi()
  if (typeof sale === 'string' || sale.payments_total >= paid) return
  await deviceStorage.remove(markOf(services))
  const text = `${displayFilters.money(paid)} was taken for a sale that was not completed, and the store server no longer has it. Enter the sale and its payment again, or give the money back.`
  popups.tell('Payment without a sale', text)
}

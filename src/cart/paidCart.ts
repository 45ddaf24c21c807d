/**
 * What is paid for the cart in progress stands on the device too. A store server that has started anew knows nothing
 * of it, and a table's bill has to be made again after a reload: the next login tells of the money.
 */
import type { AppState } from '../core/appState'
import type { Services } from '../core/services'
import { cartMark } from './cartMark'
import type { SaleState } from './serverSale'

interface Paid {
  paid: number
  /** In words: at the next login the shop's settings are not there yet. */
  amount: string
  /** Of a table's bill. */
  table?: AppState['currentTableNo']
}

const markOf = (services: Services) => cartMark<Paid>(services, 'paidCart')

export function rememberPayments(services: Services, shown: SaleState): void {
  const { appState, displayFilters } = services
  markOf(services).follow(() => {
    const paid = shown.salesData.payments_total
    if (paid <= 0) return undefined
    return { paid, amount: displayFilters.money(paid), table: appState.currentTableOrder && appState.currentTableNo }
  })
}

export async function tellOfLostPayments(services: Services): Promise<void> {
  const { popups, salesServerApis } = services
  const mark = markOf(services)
  const left = await mark.read()
  if (!left) return
  const sale = await salesServerApis.getSalesApi()
  if (typeof sale === 'string' || sale.payments_total >= left.paid) return
  await mark.remove()
  if (left.table)
    popups.tell(
      'Bill not completed',
      `${left.amount} was taken for the bill of table ${left.table}. Choose “Make Bill” there to go on. If the payment is not on it, enter it again or give the money back.`
    )
  else
    popups.tell(
      'Payment without a sale',
      `${left.amount} was taken for a sale that was not completed, and the store server no longer has it. Enter the sale and its payment again, or give the money back.`
    )
}

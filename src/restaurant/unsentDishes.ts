/**
 * After a reload the store server gives back the dishes that were not sent to the kitchen, but not whose they are. The
 * device remembers their order, and goes on with it when the tables are opened.
 */
import { cartMark } from '../cart/cartMark'
import { unlessRefused } from '../cart/serverSale'
import type { AppState } from '../core/appState'
import type { Services } from '../core/services'

interface Unsent {
  order: Pick<AppState, 'currentTableNo' | 'currentTableOrder' | 'newOrder4table' | 'processOrder'>
  /** Tells them from what was sold at the counter since. */
  total: number
}

const markOf = (services: Services) => cartMark<Unsent>(services, 'unsentDishes')

export function rememberUnsentDishes(services: Services): void {
  const { appState, takeOrderDataSvc } = services
  const shown = takeOrderDataSvc.getserverCart()
  markOf(services).follow(() => {
    const { cart, total } = shown.salesData
    const { currentTableNo, currentTableOrder, newOrder4table, processOrder } = appState
    if (!cart.length || !currentTableOrder || appState.isBillInCart || appState.isOpenKotEdit) return undefined
    return { order: { currentTableNo, currentTableOrder, newOrder4table, processOrder }, total }
  })
}

export async function resumeUnsentDishes(services: Services): Promise<void> {
  const { appState, navHandler, popups, salesServerApis } = services
  const mark = markOf(services)
  const left = await mark.read()
  if (!left) return
  await mark.remove()
  const { cart, total } = unlessRefused(await salesServerApis.getSalesApi())
  if (!cart.length || total !== left.total || appState.currentState !== 'app.restaurant') return
  Object.assign(appState, left.order)
  navHandler.push('app.takeOrder')
  popups.tell('Order not sent', `The dishes for table ${left.order.currentTableNo} are not sent to the kitchen yet.`)
}

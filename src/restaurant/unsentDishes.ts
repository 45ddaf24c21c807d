/**
 * After a new login the store server gives back the dishes that were not sent to the kitchen, but not whose they are. The
 * device remembers their order, and goes on with it when the tables are opened, or the counter, which must not sell them.
 */
import { effectScope, nextTick, watch } from 'vue'
import { unlessRefused } from '../cart/serverSale'
import type { AppState } from '../core/appState'
import type { Services } from '../core/services'

type ServedOrder = Pick<
  AppState,
  'currentTableNo' | 'currentTableOrder' | 'isOpenKotEdit' | 'kotIdToEdit' | 'newOrder4table' | 'processOrder'
>

interface Unsent {
  order: ServedOrder
  /** Tells them from what was sold at the counter since. */
  total: number
}

const markKey = ({ APPCONFIG, appState }: Services) =>
  `unsentDishes_${APPCONFIG.serverSerialNumber}_${appState.loggedInEmployeeId}`

export function rememberUnsentDishes(services: Services): void {
  const { appLifetime, appState, deviceStorage, loggerSvc, takeOrderDataSvc } = services
  const shown = takeOrderDataSvc.getserverCart()

  function unsent(): Unsent | undefined {
    const { cart, total } = shown.salesData
    const { currentTableNo, currentTableOrder, isOpenKotEdit, kotIdToEdit, newOrder4table, processOrder } = appState
    if (!cart.length || !currentTableOrder || appState.isBillInCart) return undefined
    const order = { currentTableNo, currentTableOrder, isOpenKotEdit, kotIdToEdit, newOrder4table, processOrder }
    return { order, total }
  }

  function keep(text?: string): void {
    // A logout empties what is shown, and not the cart.
    if (!appState.isLoggedIn) return
    const kept = text ? deviceStorage.set(markKey(services), text) : deviceStorage.remove(markKey(services))
    kept.catch(error => loggerSvc.error(`The order of the unsent dishes: ${String(error)}`))
  }

  // In a scope of its own: else the watch would end with the screen that first asks for a cart.
  const scope = effectScope(true)
  scope.run(() => watch(() => JSON.stringify(unsent()), keep))
  appLifetime.onStop(() => scope.stop())
}

export async function resumeUnsentDishes(services: Services): Promise<void> {
  const { appState, deviceStorage, navHandler, popups, salesServerApis } = services
  const { currentState } = appState
  // The waiter may have left an order just now. Its mark is removed in this tick, so wait for the next one.
  await nextTick()
  const text = await deviceStorage.get(markKey(services))
  if (!text) return
  const { order, total } = JSON.parse(text) as Unsent
  // Where no answer comes the mark stays, for the next time.
  const sale = unlessRefused(await salesServerApis.getSalesApi())
  if (appState.currentState !== currentState) return
  if (!sale.cart.length || sale.total !== total) return deviceStorage.remove(markKey(services))
  Object.assign(appState, order)
  navHandler.push('app.takeOrder')
  popups.tell('Order not sent', `The dishes for table ${order.currentTableNo} are not sent to the kitchen yet.`)
}

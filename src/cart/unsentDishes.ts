/**
 * After a new login the store server gives back the dishes that were not sent to the kitchen, but not whose they are. The
 * device remembers their order, and goes on with it before any job fills the cart: no other may sell or park them.
 */
import { effectScope, nextTick, watch } from 'vue'
import type { AppState } from '../core/appState'
import type { Services } from '../core/services'
import { unlessRefused, type SaleState } from './serverSale'

type OrderOnScreen = Pick<
  AppState,
  'currentTableNo' | 'currentTableOrder' | 'isOpenKotEdit' | 'kotIdToEdit' | 'newOrder4table' | 'processOrder'
>

interface Unsent {
  order: OrderOnScreen
  /** Not its dishes: the store server may have got one more before the page was loaded anew. */
  cartsId?: string
}

const markKey = ({ APPCONFIG, appState }: Services) =>
  `unsentDishes_${APPCONFIG.serverSerialNumber}_${appState.loggedInEmployeeId}`

export function rememberUnsentDishes(services: Services, shown: SaleState): void {
  const { appLifetime, appState, deviceStorage, loggerSvc } = services

  function unsent(): Unsent | undefined {
    const { cartsId } = shown.salesData
    const { currentTableNo, currentTableOrder, isOpenKotEdit, kotIdToEdit, newOrder4table, processOrder } = appState
    if (!currentTableOrder || appState.isBillInCart) return undefined
    const order = { currentTableNo, currentTableOrder, isOpenKotEdit, kotIdToEdit, newOrder4table, processOrder }
    return { order, cartsId }
  }

  function keep(text?: string): void {
    // A logout empties what is shown, and not the cart.
    if (!appState.isLoggedIn) return
    const kept = text ? deviceStorage.set(markKey(services), text) : deviceStorage.remove(markKey(services))
    kept.catch(error => loggerSvc.error(`The order of the unsent dishes: ${String(error)}`))
  }

  // In a scope of its own: else the watch would end with the screen that first asks for a cart.
  const scope = effectScope(true)
  const mark = () => JSON.stringify(unsent())
  scope.run(() => watch(mark, keep))
  appLifetime.onStop(() => scope.stop())

  // Another tab of this user has a cart of its own, and may have removed the mark.
  const keepAgain = () => mark() && keep(mark())
  addEventListener('pagehide', keepAgain)
  appLifetime.onStop(() => removeEventListener('pagehide', keepAgain))
}

/** Whether the cart holds such dishes. Their order is open then, and the user is told why. */
export async function resumeUnsentDishes(services: Services): Promise<boolean> {
  const { appState, deviceStorage, navHandler, popups, salesServerApis } = services
  const { currentState } = appState
  // The waiter may have left an order just now. Its mark is removed in this tick, so wait for the next one.
  await nextTick()
  const text = await deviceStorage.get(markKey(services))
  if (!text) return false
  const { order, cartsId } = JSON.parse(text) as Unsent
  // Where no answer comes the mark stays, for the next time.
  const sale = unlessRefused(await salesServerApis.getSalesApi())
  if (!sale.cart.length || sale.cartsId !== cartsId) {
    await deviceStorage.remove(markKey(services))
    return false
  }
  // The user has gone on to another screen, which asks by itself.
  if (appState.currentState !== currentState) return true
  Object.assign(appState, order)
  navHandler.push('app.takeOrder')
  popups.tell('Order not sent', `The dishes for table ${order.currentTableNo} are not sent to the kitchen yet.`)
  return true
}

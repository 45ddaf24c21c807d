/**
 * After a reload the store server gives back the dishes that were not sent to the kitchen, but not whose they are. The
 * device remembers their order, and goes on with it when the tables are opened. It remembers their names too: a store
 * server that was restarted has lost them, and the changes to a KOT that was sent before are lost with any reload.
 */
import { nextTick } from 'vue'
import { cartMark } from '../cart/cartMark'
import { unlessRefused } from '../cart/serverSale'
import type { AppState } from '../core/appState'
import type { Services } from '../core/services'

interface Unsent {
  order: Pick<AppState, 'currentTableNo' | 'currentTableOrder' | 'isOpenKotEdit' | 'newOrder4table' | 'processOrder'>
  /** In words, a line each. */
  dishes: string
  /** Tells them from what was sold at the counter since. */
  total: number
}

const markOf = (services: Services) => cartMark<Unsent>(services, 'unsentDishes')

export function rememberUnsentDishes(services: Services): void {
  const { appState, displayFilters, takeOrderDataSvc } = services
  const shown = takeOrderDataSvc.getserverCart()
  markOf(services).follow(() => {
    const { cart, total } = shown.salesData
    const { currentTableNo, currentTableOrder, isOpenKotEdit, newOrder4table, processOrder } = appState
    if (!cart.length || !currentTableOrder || appState.isBillInCart) return undefined
    const dishes = cart.map(line =>
      `${displayFilters.quantityText(line.quantity)} × ${line.name} ${line.skuName}`.trim()
    )
    const order = { currentTableNo, currentTableOrder, isOpenKotEdit, newOrder4table, processOrder }
    return { order, dishes: dishes.join('\n'), total }
  })
}

export async function resumeUnsentDishes(services: Services): Promise<void> {
  const { appState, navHandler, popups, salesServerApis } = services
  const mark = markOf(services)
  // The waiter may have left an order just now. Its mark is removed in this tick, so wait for the next one.
  await nextTick()
  const left = await mark.read()
  if (!left) return
  await mark.remove()
  const { dishes, order } = left
  const { cart, total } = unlessRefused(await salesServerApis.getSalesApi())
  if (!cart.length)
    return popups.tell(
      'Dishes not in the cart',
      `The dishes for table ${order.currentTableNo} are no longer in the cart:\n${dishes}\nLook at the table’s KOTs, and choose again what is missing there.`
    )
  if (order.isOpenKotEdit || total !== left.total || appState.currentState !== 'app.restaurant') return
  Object.assign(appState, order)
  navHandler.push('app.takeOrder')
  popups.tell('Order not sent', `The dishes for table ${order.currentTableNo} are not sent to the kitchen yet.`)
}

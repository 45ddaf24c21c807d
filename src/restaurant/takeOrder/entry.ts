/** What happens when a take-order screen opens, and when the user goes back from it. */
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import type { FocusPlace } from '../../cart/salesControllerCommonSvc/focus'
import type { TakeOrderScreen } from './TakeOrderCntrlr'

const BILL_SCREENS: readonly (StateName | undefined)[] = [
  'app.restaurantCart',
  'app.restaurantpayment',
  'app.restaurantcheckOut'
]

export const isBillScreen = (state?: StateName): boolean => BILL_SCREENS.includes(state)

export function enterOrderScreen(screen: TakeOrderScreen, services: Services): void {
  const { appState, GOBACK, orderInHand } = services
  const order = appState.currentTableOrder
  if (!order) return orderInHand.backTo('app.restaurant')
  GOBACK.backButtonHandle(() => void goBack(screen, services))
  orderInHand.whenLeft(() => void (screen.kotnum4Order === 0 && screen.deletePresentOrder()))
  // The sales screen empties the cart when it finds this.
  appState.takeOrderCartInfo = {}

  const isBillLeft = appState.isBillInCart && !isBillScreen(appState.currentState)
  if (appState.clearCartB4Enter || isBillLeft) screen.emptyCart()
  else void screen.initSalesCntlr()
  screen.getcustomerName(order.customer_id)
  if (order.order_no) void screen.readKots()
  screen.addingItemFromSales()
  screen.focusOn(firstFocus(screen, appState.currentState))
}

function firstFocus({ serverSalesDataClone: { salesData } }: TakeOrderScreen, state?: StateName): FocusPlace {
  if (state === 'app.takeOrder') return 'search'
  return state === 'app.restaurantpayment' && !salesData.payments_cover_total ? 'quantity' : 'payment'
}

async function goBack(screen: TakeOrderScreen, services: Services): Promise<void> {
  const question = questionBeforeBack(screen, services)
  if (!question || (await screen.confirmLoss(question, 'Warning'))) services.navHandler.pop()
}

/** Behind the dishes the order is left, and behind the bill the cart is emptied: what the cart holds is lost. */
function questionBeforeBack(screen: TakeOrderScreen, { appState, displayFilters }: Services): string | undefined {
  const { cart, payments_total } = screen.serverSalesDataClone.salesData
  if (appState.currentState === 'app.restaurantCart' && payments_total)
    return `${displayFilters.money(payments_total)} is paid already. Leave the bill and drop its payments?`
  if (appState.currentState !== 'app.takeOrder') return undefined
  if (appState.isOpenKotEdit) return 'The KOT is not saved. Leave the order and drop its changes?'
  return cart.length ? 'The cart is not sent to the kitchen. Leave the order and drop it?' : undefined
}

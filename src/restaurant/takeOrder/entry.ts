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
  GOBACK.askBeforeLeaving(() => mayLoseCart(screen, services))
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

/** Behind the dishes the order is left, and behind the bill the cart is emptied; the other screens lead back to those. */
async function goBack(screen: TakeOrderScreen, services: Services): Promise<void> {
  const { appState, navHandler } = services
  const losesCart = appState.currentState === 'app.takeOrder' || appState.currentState === 'app.restaurantCart'
  if (!losesCart || (await mayLoseCart(screen, services))) navHandler.pop()
}

async function mayLoseCart(screen: TakeOrderScreen, services: Services): Promise<boolean> {
  const question = questionAboutCart(screen, services)
  return !question || screen.confirmLoss(question, 'Warning')
}

function questionAboutCart(screen: TakeOrderScreen, { appState, displayFilters }: Services): string | undefined {
  const { cart, payments_total } = screen.serverSalesDataClone.salesData
  if (isBillScreen(appState.currentState)) {
    if (!payments_total) return undefined
    return `${displayFilters.money(payments_total)} is paid already. Leave the bill and drop its payments?`
  }
  if (appState.isOpenKotEdit) return 'The KOT is not saved. Leave the order and drop its changes?'
  return cart.length ? 'The cart is not sent to the kitchen. Leave the order and drop it?' : undefined
}

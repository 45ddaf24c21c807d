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
  const { currentState: state, currentTableOrder: order } = appState
  if (!order) return orderInHand.backTo('app.restaurant')
  // The state at this visit: who picks the order's customer is elsewhere, and may leave the order from there.
  const mayLoseCart = async () => {
    if (isBillScreen(state)) return screen.mayDropBill()
    const question = questionAboutCart(screen, services)
    return !question || screen.confirmLoss(question, 'Warning')
  }
  GOBACK.backButtonHandle(() => void goBack(services, mayLoseCart))
  GOBACK.askBeforeLeaving(async () => {
    if (!(await mayLoseCart())) return false
    // Now: the next login would be given what a logout leaves in the cart.
    await orderInHand.dropCart()
    return true
  })
  orderInHand.whenLeft(() => void (screen.kotnum4Order === 0 && screen.deletePresentOrder()))
  appState.takeOrderCartInfo = {}

  const isBillLeft = appState.isBillInCart && !isBillScreen(state)
  if (appState.clearCartB4Enter || isBillLeft) screen.emptyCart()
  else void screen.initSalesCntlr()
  screen.getcustomerName(order.customer_id)
  if (order.order_no) void screen.readKots()
  screen.addingItemFromSales()
  screen.focusOn(firstFocus(screen, state))
}

function firstFocus({ serverSalesDataClone: { salesData } }: TakeOrderScreen, state?: StateName): FocusPlace {
  if (state === 'app.takeOrder') return 'search'
  return state === 'app.restaurantpayment' && !salesData.payments_cover_total ? 'quantity' : 'payment'
}

/** Behind the dishes the order is left, and behind the bill the cart is emptied; the other screens lead back to those. */
async function goBack({ appState, navHandler }: Services, mayLoseCart: () => Promise<boolean>): Promise<void> {
  const losesCart = appState.currentState === 'app.takeOrder' || appState.currentState === 'app.restaurantCart'
  if (!losesCart || (await mayLoseCart())) navHandler.pop()
}

function questionAboutCart(screen: TakeOrderScreen, { appState }: Services): string | undefined {
  if (appState.isOpenKotEdit) return 'The KOT is not saved. Leave the order and drop its changes?'
  const isFilled = screen.serverSalesDataClone.salesData.cart.length > 0
  return isFilled ? 'The cart is not sent to the kitchen. Leave the order and drop it?' : undefined
}

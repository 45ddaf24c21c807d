import type { StateName } from '../core/screenStates'

export const ITEM_GRIDS: readonly StateName[] = ['app.sales', 'app.abstractSales', 'app.takeAway']
/** Screens that have nothing to show without a sale. */
export const SALE_STEPS: readonly StateName[] = ['app.cart', 'app.payment', 'app.checkOut']
const ORDER_STEPS: readonly (StateName | undefined)[] = [
  'app.takeOrder',
  'app.restaurantCart',
  'app.restkotcart',
  'app.showkotdets',
  'app.restaurantpayment',
  'app.restaurantcheckOut'
]

export const isItemGrid = (state?: StateName): boolean => ITEM_GRIDS.some(grid => grid === state)
export const isSaleStep = (state?: StateName): boolean => SALE_STEPS.some(step => step === state)
export const isOrderScreen = (state?: StateName): boolean => ORDER_STEPS.includes(state)

/** On these screens items show what they are sold for, on all others what they cost. */
export const isSalesScreen = (state?: StateName): boolean =>
  isItemGrid(state) || isSaleStep(state) || isOrderScreen(state)

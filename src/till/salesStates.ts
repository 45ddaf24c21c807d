import type { StateName } from '../core/screenStates'

const ITEM_GRIDS: readonly (StateName | undefined)[] = ['app.sales', 'app.abstractSales', 'app.takeAway']
const SALE_STEPS: readonly (StateName | undefined)[] = ['app.cart', 'app.payment', 'app.checkOut']
const ORDER_STEPS: readonly (StateName | undefined)[] = [
  'app.takeOrder',
  'app.restaurantCart',
  'app.restkotcart',
  'app.showkotdets',
  'app.restaurantpayment',
  'app.restaurantcheckOut'
]

export const isItemGrid = (state?: StateName): boolean => ITEM_GRIDS.includes(state)

/** On these screens items show what they are sold for, on all others what they cost. */
export const isSalesScreen = (state?: StateName): boolean =>
  isItemGrid(state) || SALE_STEPS.includes(state) || ORDER_STEPS.includes(state)

/**
 * The sales kit: it turns a screen into a client of the sale that the store server holds.
 */
import type { Services } from '../../app/services'
import type { CartScreen } from './salesCartKit'

export interface SalesControllerCommonSvc {
  /** Installs the kit, the screen kit included. A controller calls it once a visit. */
  getSalesCartfunctions(screen: Partial<CartScreen>): void
  /** Empties name and numbers of the walk-in customer on the screen that was equipped last. */
  resetCustomerdata(): void
}

export function salesControllerCommonSvc(_services: Services): SalesControllerCommonSvc {
  throw new Error('to come')
}

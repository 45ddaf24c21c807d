import type { Services } from '../../core/services'
import type { SaleAnswer } from '../serverSale'
import type { AddedItem } from './applyServerSale'
import { forgetSaleDetails } from './checkoutDetails'
import type { CartScreen } from './salesCartKit'

/** Shows what a call answers, or tells why it failed. True when the store server has done it. */
export async function showAnswer(screen: CartScreen, call: Promise<SaleAnswer>, added?: AddedItem): Promise<boolean> {
  try {
    const answer = await call
    await screen.syncServerResult(answer, added)
    return typeof answer !== 'string'
  } catch (error) {
    screen.handleError(error)
    return false
  }
}

/** The same for a call that puts another sale in the place of this one: what was typed about its customer goes with it. */
export function showOtherSale(screen: CartScreen, services: Services, call: Promise<SaleAnswer>): Promise<boolean> {
  const otherSale = call.then(answer => {
    if (typeof answer !== 'string') forgetSaleDetails(screen, services)
    return answer
  })
  return showAnswer(screen, otherSale)
}

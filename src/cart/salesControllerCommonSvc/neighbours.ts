/** What the cart asks of features that may not be part of this build. */
import type { Services } from '../../core/services'

interface Neighbours {
  salesReturnsDataSvc: { getSaleDataById(sale: { sale_id: number | string }): Promise<unknown[]> }
}

export const neighbours = (services: Services) => services as Services & Partial<Neighbours>

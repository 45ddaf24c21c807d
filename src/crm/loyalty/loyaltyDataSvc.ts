/** The shop's loyalty programme, which is one document, fed by replication. */
import type { Services } from '../../core/services'
import type { LoyaltyDocument, PointRule } from '../crmRecords'

export const LOYALTY_ID = 'loyalty'

export interface Loyalty extends Partial<Omit<LoyaltyDocument, 'startDate' | 'endDate'>> {
  startDate?: Date
  endDate?: Date
  pointRuleArray: PointRule[]
}

export interface LoyaltyDataSvc {
  /** A copy, empty while the shop has none. Reading it in a template or computed follows its changes. */
  getLoyalty(): Loyalty
}

export function loyaltyDataSvc({ pouchChangesEventHelper }: Services): LoyaltyDataSvc {
  const documents = pouchChangesEventHelper.initCollection2<LoyaltyDocument>('loyalty')
  return { getLoyalty: () => loyaltyOf(documents.list.find(({ _id }) => _id === LOYALTY_ID)) }
}

const dateOf = (time?: number | string) => (time ? new Date(Number(time)) : undefined)

export const loyaltyOf = (stored?: LoyaltyDocument): Loyalty => ({
  ...stored,
  startDate: dateOf(stored?.startDate),
  endDate: dateOf(stored?.endDate),
  pointRuleArray: [...(stored?.pointRuleArray ?? [])]
})

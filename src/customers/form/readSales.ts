import type { Services } from '../../app/services'
import type { HistoryQuery, TradeDocument } from '../../common/person/tradeHistory'

/** The reports feature reads stored sales; it may not be part of this build. */
interface StoredSales {
  salesQuerySvc?: {
    getSalesDetails(query: Omit<HistoryQuery, 'personId'> & { selectedCustomer: number }): Promise<TradeDocument[]>
  }
}

export async function readSales(services: Services, { personId, ...period }: HistoryQuery): Promise<TradeDocument[]> {
  const { salesQuerySvc } = services as Services & StoredSales
  if (!salesQuerySvc) throw 'Stored sales can’t be read in this version.'
  return salesQuerySvc.getSalesDetails({ ...period, selectedCustomer: personId })
}

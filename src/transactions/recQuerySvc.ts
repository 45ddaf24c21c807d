/** Stored purchases and their returns by period, kind and supplier. */
import type { Services } from '../core/services'
import { databaseChoice, type ChoosesDatabase } from './databaseChoice'
import type { TransDocs } from './documents/transDoc'
import { purchasesView, type PurchaseQuery } from './viewChoice'

export interface RecQuerySvc extends ChoosesDatabase {
  /** In the order of time. Rejects with the database's error. */
  getReceivingsDetails(query: PurchaseQuery): Promise<TransDocs['purchase'][]>
}

export function recQuerySvc(services: Services): RecQuerySvc {
  const { appState, loggerSvc, transQuerySvc } = services
  const { open, setDB } = databaseChoice(services)

  return {
    setDB,
    async getReceivingsDetails(query) {
      const { view, range } = purchasesView(query, appState.mergedConfigurationsData)
      query.OutStanding = undefined
      try {
        return await transQuerySvc.queryTransDocsByViewName(
          'all_receivings_info',
          view,
          range,
          await open(),
          'purchase',
          query.isDetailRep
        )
      } catch (error) {
        loggerSvc.error('Receivings Query::Query Failure')
        loggerSvc.error(error)
        throw error
      }
    }
  }
}

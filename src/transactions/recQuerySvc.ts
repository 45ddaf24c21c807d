/** Stored purchases and their returns by period, kind and supplier. */
import type { Services } from '../core/services'
import { databaseChoice, type ChoosesDatabase } from './databaseChoice'
import type { TransDocs } from './documents/transDoc'
import { allOf, type Reading } from './transQuerySvc'
import { purchasesView, type PurchaseQuery } from './viewChoice'

export interface RecQuerySvc extends ChoosesDatabase {
  /** In the order of time. Rejects with the database's error. */
  getReceivingsDetails(query: PurchaseQuery): Promise<TransDocs['purchase'][]>
  /** The same a page at a time. */
  getReceivingsPages(query: PurchaseQuery, reading?: Reading): AsyncIterable<TransDocs['purchase'][]>
}

export function recQuerySvc(services: Services): RecQuerySvc {
  const { appState, loggerSvc, transQuerySvc } = services
  const { open, setDB } = databaseChoice(services)

  async function* getReceivingsPages(query: PurchaseQuery, reading: Reading = {}) {
    // Runs only when the first page is asked for, so the settings are those of that moment.
    const { view, range } = purchasesView(query, appState.mergedConfigurationsData)
    try {
      const db = await open()
      // `reading` comes last, so its fields win over the same ones in `query`.
      yield* transQuerySvc.transDocPages('all_receivings_info', view, range, db, 'purchase', { ...query, ...reading })
    } catch (error) {
      loggerSvc.error('Receivings Query::Query Failure')
      loggerSvc.error(error)
      throw error
    }
  }

  return {
    setDB,
    getReceivingsPages,
    getReceivingsDetails(query) {
      // The copy is needed because a generator's body does not start until it is iterated. By then
      // `OutStanding` is cleared on the caller's object, and without the copy the credit view
      // would never be chosen.
      const pages = getReceivingsPages({ ...query })
      query.OutStanding = undefined
      return allOf(pages)
    }
  }
}

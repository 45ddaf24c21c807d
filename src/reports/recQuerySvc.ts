/** Stored purchases and their returns by period, kind and supplier. */
import type { Services } from '../app/services'
import { reportDatabase, type ChoosesDatabase } from './reportDatabase'
import type { ReportPeriod } from './salesQuerySvc'
import type { TransDocs } from './transactions/transDoc'

export interface PurchaseQuery extends ReportPeriod {
  /** "purchases"; any text with "returns"; anything else for both. */
  sale_type?: string
  selectedSupplier?: number | string
}

export interface RecQuerySvc extends ChoosesDatabase {
  /** In the order of time. Rejects with the database's error. */
  getReceivingsDetails(query: PurchaseQuery): Promise<TransDocs['purchase'][]>
}

export function recQuerySvc(services: Services): RecQuerySvc {
  const { setDB } = reportDatabase(services)
  return { setDB, getReceivingsDetails: () => Promise.reject(new Error('Stored purchases can’t be read yet')) }
}

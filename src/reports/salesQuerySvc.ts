/** Stored sales and their returns by period, kind, employee and customer. */
import type { Services } from '../app/services'
import type { ViewParameters } from '../store-link/databases/pouchQuerySvc'
import { reportDatabase, type ChoosesDatabase } from './reportDatabase'
import type { SaleDoc, TransDocs } from './transactions/transDoc'

export interface ReportPeriod {
  /** A date, ms, or empty for no bound. */
  start_date?: Date | number | string
  end_date?: Date | number | string
  /** Rejected transactions stay in the result. */
  isDetailRep?: boolean
  /** Asks for transactions on credit. Cleared when it was used. */
  OutStanding?: boolean
}

export interface SalesQuery extends ReportPeriod {
  /** "sales"; any text with "returns"; anything else for both. */
  sale_type?: string
  employee?: { name?: string }
  selectedCustomer?: number | string
}

export interface SalesQuerySvc extends ChoosesDatabase {
  /** In the order of time. Rejects with a text. `bCreditPayment`: with the payments made later, each by its own time. */
  getSalesDetails(query: SalesQuery, bCreditPayment?: boolean): Promise<TransDocs['sale'][]>
  /** A view of sales by its name, with `isDetailRep` of the last getSalesDetails(). */
  getViewDocs(parameters: ViewParameters, viewName: string): Promise<TransDocs['sale'][]>
  queryDocById(id: string): Promise<SaleDoc>
}

export function salesQuerySvc(services: Services): SalesQuerySvc {
  const { setDB } = reportDatabase(services)
  const notYet = () => Promise.reject(new Error('Stored sales can’t be read yet'))
  return { setDB, getSalesDetails: notYet, getViewDocs: notYet, queryDocById: notYet }
}

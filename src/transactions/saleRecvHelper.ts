/** @unused The stored transactions of a period as short rows. Reports read `salesQuerySvc.ts` and `recQuerySvc.ts`. */
import type { Services } from '../core/services'
import { databaseChoice, type ChoosesDatabase } from './databaseChoice'
import { billOf, type Bill } from './documents/bill'
import type { TransKind, WholeDocument } from './documents/transDoc'
import { allOf } from './transQuerySvc'
import { purchasesView, salesView, type ReportPeriod } from './viewChoice'

export interface TransListQuery extends Pick<ReportPeriod, 'start_date' | 'end_date'> {
  /** "receiving", or else sales. */
  docType?: string
  /** 1: without their returns; 2: only the returns; else both. */
  type?: number
}

export interface TransListRow {
  id?: string
  num: string
  timestamp: number
  total?: number
  status?: string
}

export interface SaleRecvHelper extends ChoosesDatabase {
  /** Without the rejected ones. Rejects with the database's error. */
  getTransDetails(query: TransListQuery): Promise<TransListRow[]>
}

/**
 * `own` is the `sale_type` that leaves returns out, and `prefix` begins the numbers of bills that
 * have no invoice prefix.
 */
const SIDES = {
  sale: { design: 'all_sales_info', viewOf: salesView, own: 'sales', prefix: 'POS' },
  purchase: { design: 'all_receivings_info', viewOf: purchasesView, own: 'purchases', prefix: 'REC' }
}

export function saleRecvHelper(services: Services): SaleRecvHelper {
  const { appState, transQuerySvc } = services
  const { open, setDB } = databaseChoice(services)
  return {
    setDB,
    async getTransDetails({ start_date, end_date, docType, type }) {
      const kind: TransKind = docType === 'receiving' ? 'purchase' : 'sale'
      const { design, viewOf, own, prefix } = SIDES[kind]
      // For a receiving, type 1 gives 'purchases', 2 gives 'returns', and 3 or nothing gives
      // 'all'.
      const sale_type = type === 1 ? own : type === 2 ? 'returns' : 'all'
      const { view, range } = viewOf({ start_date, end_date, sale_type }, appState.mergedConfigurationsData)
      const withDocuments = { ...range, include_docs: true }
      // `isDetailRep` is not passed, which keeps rejected transactions out. Rows show no lines, so
      // parsing them is skipped.
      const pages = transQuerySvc.transDocPages(design, view, withDocuments, await open(), kind, { withoutLines: true })
      return (await allOf(pages)).map(doc => listRow(billOf(doc), prefix))
    }
  }
}

/**
 * With the invoice prefix "INV", a sale with `num` 9 becomes "INV9" and a return with id 4 becomes
 * "INV4", as returns go by their id. Without a prefix, sale 15 is "POS 15", its return 4 "POSR 4"
 * and purchase 3 "REC 3"; the space belongs to this form only.
 */
function listRow({ doc, id, isReturn, time, header }: Bill, prefix: string): TransListRow {
  const { invoicePrefix, total } = header
  const num = invoicePrefix ? `${invoicePrefix}${isReturn ? id : header.num}` : `${prefix}${isReturn ? 'R' : ''} ${id}`
  // They were asked for as whole documents.
  const { status } = doc as WholeDocument
  return { id: doc._id, num, timestamp: time, total, status }
}

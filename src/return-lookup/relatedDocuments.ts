/** The documents that a sale names, for callers that want them with it. */
import type { Services } from '../core/services'
import type { Database } from '../platform/localDatabases'
import type { DocumentsById } from '../store-link/databases/pouchQuerySvc'
import type { StoredDocument } from '../store-link/databases/storedDocument'
import type { SaleDoc } from '../transactions/documents/transDoc'

export type RelatedDocuments = DocumentsById<StoredDocument>

export interface WantedKinds {
  queryEmployees?: boolean
  /** The only kind that is read even when the caller does not name it. */
  queryItems?: boolean
  queryCategories?: boolean
  queryCustomers?: boolean
}

/** One map for each wanted kind, in the order of `WantedKinds`. */
export function relatedDocuments(
  { pouchQuerySvc, tendrikPouchSvc }: Services,
  { sale_items, sales_info: { employee_id = '', customer_id } }: SaleDoc,
  { queryEmployees, queryItems = true, queryCategories, queryCustomers }: WantedKinds,
  maindb: Database
): Promise<RelatedDocuments[]> {
  const users = () => tendrikPouchSvc.getThisLocalPouchDB('_users')!
  const reads = [
    queryEmployees && pouchQuerySvc.getBulkData('org.couchdb.user:', [employee_id], users()),
    queryItems && pouchQuerySvc.getBulkData('item_', [...new Set(sale_items.map(line => line.item_id))], maindb),
    queryCategories && pouchQuerySvc.queryAllDocsByType(maindb, 'category'),
    queryCustomers && pouchQuerySvc.getBulkData('customer_', customer_id ? [customer_id] : [], maindb)
  ]
  return Promise.all(reads.flatMap(read => read || []))
}

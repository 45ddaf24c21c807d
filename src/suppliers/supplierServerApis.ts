/** The store server's calls about suppliers. The changed document comes back by replication. */
import type { Services } from '../core/services'
import { call, refusalOr, restClient, type RestClient } from '../common/restClient'
import type { SupplierRecord } from './supplierRecords'

/** With `error` the store server has refused. */
export interface SavedSupplier {
  message?: string
  data?: { id: number; name: string }
  error?: string
}

const asSupplier = (operation: string) => ({
  sends: (supplier: SupplierRecord) => ({ supplier }),
  fails: refusalOr(operation)
})

const calls = {
  createSupplierApi: call<SupplierRecord, SavedSupplier>('POST', 'suppliers/create', asSupplier('addSupplierApi')),
  updateSupplierApi: call<SupplierRecord, SavedSupplier>('PUT', 'suppliers/update', asSupplier('addSupplierApi')),
  /** Any answer but "OK" is a refusal. */
  deleteSupplierApi: call<{ person_id: number | string }, unknown>(
    'DELETE',
    'suppliers/delete',
    asSupplier('deleteSupplierApi')
  ),
  /** Null takes the supplier off the purchase in progress. */
  addSupplier2RecApi: call<{ supplier_id: number | null }, unknown>('PUT', 'receivings/addSupplier2RecRestApi', {
    fails: refusalOr('addSupplier2RecApi')
  })
}

export type SupplierServerApis = RestClient<typeof calls>

export function supplierServerApis(services: Services): SupplierServerApis {
  return restClient(services, calls)
}

/**
 * The shop's suppliers in memory, fed by replication. A call to the store server alters
 * nothing here; the list follows when the changed document arrives.
 */
import type { Services } from '../core/services'
import { fillGaps } from '../people/fillGaps'
import { personDirectory, type ListedPerson, type PersonDirectory } from '../people/personDirectory'
import { openedMaindb } from '../store-link/databases/openedDatabase'
import type { TendrikElements } from '../store-link/serverRecords'
import type { SupplierDocument, SupplierRecord } from './supplierRecords'
import type { SupplierServerApis } from './supplierServerApis'

export interface SupplierDataSvc extends Pick<
  PersonDirectory<SupplierDocument>,
  'registerForRenderApply' | 'unregisterRenderApply'
> {
  /** In order of arrival, the same array for good; reading it in a template or computed follows its changes. */
  getAllSuppliers(): readonly ListedPerson[]
  getSupplierById(personId: number | string): ListedPerson | undefined
  /** Never rejects: a record without `person_id` stands for a failed read. */
  getFullSupplierDoc(documentId: string): Promise<Partial<SupplierDocument>>
  /** @unused Deleted ones are left out, so a page may be shorter than its limit. Nothing when the read fails. */
  getFullSupplierJsonsInChunks(page: { limit: number; skip: number }): Promise<SupplierDocument[] | undefined>
  getSupplierElementJson(): Promise<TendrikElements['SupplierElements']>

  /** Both fill gaps of the record itself before they send it. */
  createSupplier: SupplierServerApis['createSupplierApi']
  updateSupplier: SupplierServerApis['updateSupplierApi']
  deleteSupplier: SupplierServerApis['deleteSupplierApi']
}

export function supplierDataSvc(services: Services): SupplierDataSvc {
  const { configDataSvc, loggerSvc, supplierServerApis } = services
  const directory = personDirectory<SupplierDocument>(services, 'supplier')

  async function readPage(page: { limit: number; skip: number }): Promise<SupplierDocument[]> {
    const range = { startkey: 'supplier_', endkey: 'supplier_z', include_docs: true }
    const { rows } = await openedMaindb(services).allDocs<SupplierDocument>({ ...range, ...page })
    return rows.flatMap(({ doc }) => (doc && !doc.deleted ? doc : []))
  }

  return {
    getAllSuppliers: () => directory.persons.list,
    getSupplierById: directory.getById,
    getFullSupplierDoc: directory.getFullDoc,
    getFullSupplierJsonsInChunks: page => readPage(page).catch(error => void loggerSvc.error(error)),
    getSupplierElementJson: async () => configDataSvc.getTendrikElement('SupplierElements'),
    createSupplier: supplier => supplierServerApis.createSupplierApi(withoutGaps(supplier)),
    updateSupplier: supplier => supplierServerApis.updateSupplierApi(withoutGaps(supplier)),
    deleteSupplier: request => supplierServerApis.deleteSupplierApi(request),
    registerForRenderApply: directory.registerForRenderApply,
    unregisterRenderApply: directory.unregisterRenderApply
  }
}

const withoutGaps = (supplier: SupplierRecord) =>
  fillGaps(supplier, { first_name: '', last_name: '', account_number: '', agency_name: '', email: '' })

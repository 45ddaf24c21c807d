import type { PersonDocument } from '../documents'
import { refuse } from '../refusal'
import type { Documents } from '../sales/openSale/saleLine'

/** As stored now: a credit limit may have been changed since the supplier was picked. */
export const supplierOf = async (documents: Documents, { supplier_id }: { supplier_id?: number }) =>
  supplier_id ? documents.get<PersonDocument>(`supplier_${supplier_id}`) : undefined

export async function presentSupplier(documents: Documents, supplier_id: number): Promise<PersonDocument> {
  const supplier = await supplierOf(documents, { supplier_id })
  return supplier && !supplier.deleted ? supplier : refuse('This supplier was deleted in the meantime.')
}

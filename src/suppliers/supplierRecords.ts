import type { PersonDocument } from '../people/personDocument'

export type SupplierDocument = PersonDocument

/** A supplier in the form: the blank record, or a copy of the stored document. */
export interface SupplierRecord extends Partial<Omit<SupplierDocument, 'person_id'>> {
  /** Empty until the store server has given one. */
  person_id?: number | ''
}

declare module '../store-link/serverRecords' {
  interface TendrikElements {
    SupplierElements?: { supStruct: SupplierRecord }
  }
}

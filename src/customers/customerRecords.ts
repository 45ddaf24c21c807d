import type { PersonDocument, PersonFields } from '../people/personDocument'

interface CustomerFields {
  /** 1: collects loyalty points. */
  loyalty?: number
  /** Kept by the store server, like the time of the last visit: ms as text, 0 for none. */
  loyaltyPnts?: number
  lastTS?: string | 0
  tags?: string[]
}

export interface CustomerDocument extends PersonDocument, CustomerFields {}

/** A customer in the form: the blank record, or a copy of the stored document. */
export interface CustomerRecord extends Partial<Omit<CustomerDocument, 'person_id'>> {
  /** Empty until the store server has given one. */
  person_id?: number | ''
}

declare module '../store-link/serverRecords' {
  interface TendrikElements {
    CustomerElements?: { CustStructur: PersonFields & CustomerRecord }
  }
}

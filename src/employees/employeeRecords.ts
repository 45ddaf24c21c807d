/** Employees are the users of the store server: one document each in its users database. */
import type { StoredDocument } from '../store-link/databases/storedDocument'
import type { UserEntitlements } from '../common/rights'

export interface EmployeeFields {
  /** Login name, in lower case: the `employee_id` of everything that the employee books. */
  name: string
  /** Name of a preset of rights that the store server keeps; empty for rights of the employee's own. */
  profile: string
  /** Empty where the employee has no number. */
  person_id?: string | number
  first_name: string
  last_name: string
  /** "0" male, "1" female. */
  gender?: string
  email?: string
  phone_number?: string | number
  address_1?: string
  address_2?: string
  city?: string
  state?: string
  zip?: string
  country?: string
  comments?: string
}

export interface EmployeeDocument extends StoredDocument, EmployeeFields {
  /** The first one is the permission map as JSON text; no other is read. */
  roles: string[]
  /** App type of the store server that the user belongs to. */
  APP_TYPE: string
  /** In ms. Whoever had the same user name before has left. */
  since?: number
}

interface TypedPassword {
  password?: string
  password_again?: string
}

export interface NewEmployee extends EmployeeFields, TypedPassword {
  roles: [UserEntitlements]
}

/** The whole document goes back. Without a password the present one stays. */
export interface EditedEmployee extends Omit<EmployeeDocument, 'roles'>, TypedPassword {
  roles: UserEntitlements
}

/** The blank record of the form. Its map comes as text or as an object. */
export interface BlankEmployee extends EmployeeFields, TypedPassword {
  roles: [string | UserEntitlements]
}

declare module '../store-link/serverRecords' {
  interface TendrikElements {
    EmployeeElements?: { EmpStruct: BlankEmployee }
    /** What each profile allows. A store server may send the names alone. */
    tendrikProfiles?: Record<string, UserEntitlements>
  }
}

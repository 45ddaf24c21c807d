/** An employee in a form: the fields of the first step, and the rights of the second. */
import { rightsOfRole, type Grant, type UserEntitlements } from '../common/rights'
import type { Employee } from './employeeDataSvc'
import type { BlankEmployee, EditedEmployee, NewEmployee } from './employeeRecords'
import { modulesOf, rightsIn } from './moduleRights'

/** As a number, a phone number would lose its leading zeros. */
type Fields<Record> = Omit<Record, 'roles'> & { phone_number: string }

export interface EmployeeForm {
  fields: Fields<NewEmployee>
  permissions: UserEntitlements
}

export interface EditForm extends EmployeeForm {
  fields: Fields<EditedEmployee>
}

/** New employees start with the second profile; the first is the administrator's. */
export function formOfNew({ roles, ...blank }: BlankEmployee, profiles: readonly string[]): EmployeeForm {
  return {
    fields: { ...blank, gender: '0', phone_number: '', profile: profiles[1] ?? '' },
    permissions: rightsOfRole(roles[0])
  }
}

export function formOf({ $index: _position, roles, ...employee }: Employee): EditForm {
  return {
    fields: { ...employee, profile: employee.profile ?? '', phone_number: String(employee.phone_number ?? '') },
    permissions: rightsOfRole(roles[0])
  }
}

const NEVER_AS_SENT = ['_rev', 'password', 'password_again']

/** Whether the employee is what the form says. The rights of a profile are the store server's. */
export function isStoredAs({ fields, permissions }: EmployeeForm, employee: Employee | undefined): boolean {
  if (!employee) return false
  const stored = new Map(Object.entries(employee).map(([name, value]) => [name, String(value ?? '')]))
  const hasFields = Object.entries(fields).every(
    ([name, value]) => NEVER_AS_SENT.includes(name) || (stored.get(name) ?? '') === String(value ?? '')
  )
  return hasFields && (fields.profile !== '' || isSame(rightsOfRole(employee.roles[0]), permissions))
}

/** Only what can be asked for counts: a store server may keep the map in another order, with more or less in it. */
const isSame = (stored: UserEntitlements, wanted: UserEntitlements): boolean =>
  modulesOf(stored).every(
    ([name, module]) =>
      module.viewOnMenu === wanted[name]?.viewOnMenu &&
      rightsIn(module).every(
        ([right, { allowed }]) => allowed === (wanted[name]?.[right] as Grant | undefined)?.allowed
      )
  )

import type { AppType } from '../appTypes'
import type { EmployeeDocument } from '../documents'
import { employeeWithProfile } from '../people/employees'
import { person } from './names'
import { scatter } from './numbers'

/** The people of the demonstration shop. Their passwords are meant to be known. */
const EMPLOYEES = [
  { name: 'admin', password: 'admin', profile: 'adminProfile', first_name: 'Anita', last_name: 'Rao', gender: '1' },
  {
    name: 'manager',
    password: 'manager',
    profile: 'managerProfile',
    first_name: 'Vikram',
    last_name: 'Shetty',
    gender: '0'
  },
  {
    name: 'cashier',
    password: 'cashier',
    profile: 'cashierProfile',
    first_name: 'Priya',
    last_name: 'Nair',
    gender: '1'
  },
  {
    name: 'cashier2',
    password: 'cashier2',
    profile: 'cashierProfile',
    first_name: 'Sameer',
    last_name: 'Khan',
    gender: '0'
  }
] as const

export const EMPLOYEE_COUNT = EMPLOYEES.length

/** The first four work in the demonstration shop; any further ones are cashiers "staff5", "staff6" … */
export function employeeDocument(number: number, appType: AppType): EmployeeDocument {
  const employee = EMPLOYEES[number - 1] ?? {
    name: `staff${number}`,
    password: `staff${number}`,
    profile: 'cashierProfile',
    ...person(number)
  }
  return employeeWithProfile({ ...employee, phone_number: `7${scatter(number)}` }, appType)
}

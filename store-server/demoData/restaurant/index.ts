import { employeeWithProfile } from '../../people/employees'
import type { Demonstration } from '../demonstrations'

/** Their passwords are their names, and meant to be known. */
const STAFF = [
  { name: 'admin', profile: 'adminProfile', first_name: 'Anita', last_name: 'Rao', gender: '1' },
  { name: 'counter', profile: 'cashierProfile', first_name: 'Priya', last_name: 'Nair', gender: '1' },
  { name: 'waiter', profile: 'waiterProfile', first_name: 'Sameer', last_name: 'Khan', gender: '0' },
  { name: 'waiter2', profile: 'waiterProfile', first_name: 'Meera', last_name: 'Joshi', gender: '1' }
]

export const demoRestaurant: Demonstration = {
  logins: { admin: 'everything', counter: 'tables, payments and take-away', waiter: 'tables and orders' },
  documents: async () => ({
    _users: STAFF.map(person => employeeWithProfile({ ...person, password: person.name }, 'restaurant'))
  })
}

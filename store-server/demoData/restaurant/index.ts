/*
 * Builds the demonstration restaurant as documents grouped by database. Settings and menu come
 * first, because both the past bills and the dining room are worked out from them. The guests
 * handed to the bills are the same objects that are returned here, so the last sale time that a
 * bill writes on a guest is stored with that guest.
 */
import { employeeWithProfile } from '../../people/employees'
import { customerDocument, customerTags } from '../customers'
import type { Demonstration } from '../demonstrations'
import { diningRoom } from './diningRoom'
import { menuDocuments } from './menuDocuments'
import { paidBills } from './paidBills'
import { restaurantSettings } from './settings'

const GUESTS = 12
const FIRST_GUEST_AT = Date.UTC(2025, 0, 6)

/** Their passwords are their names, and meant to be known. */
const STAFF = [
  { name: 'admin', profile: 'adminProfile', first_name: 'Anita', last_name: 'Rao', gender: '1' },
  { name: 'counter', profile: 'cashierProfile', first_name: 'Priya', last_name: 'Nair', gender: '1' },
  { name: 'waiter', profile: 'waiterProfile', first_name: 'Sameer', last_name: 'Khan', gender: '0' },
  { name: 'waiter2', profile: 'waiterProfile', first_name: 'Meera', last_name: 'Joshi', gender: '1' }
]

export const demoRestaurant: Demonstration = {
  logins: { admin: 'everything', counter: 'tables, payments and take-away', waiter: 'tables and orders' },
  async documents() {
    const settings = restaurantSettings()
    const menu = menuDocuments()
    const guests = Array.from({ length: GUESTS }, (_, place) => customerDocument(place + 1, FIRST_GUEST_AT + place))
    const staff = STAFF.map(person => employeeWithProfile({ ...person, password: person.name }, 'restaurant'))
    // Both waiters' names start with `waiter`, which leaves `admin` and `counter` to sell; a
    // waiter named otherwise would ring up bills too.
    const sellers = staff.filter(({ name }) => !name.startsWith('waiter'))
    const bills = await paidBills({ menu, guests, sellers, settings })
    return {
      coredb: [settings],
      maindb: [...menu, ...guests, customerTags, ...bills, ...(await diningRoom(menu, settings))],
      _users: staff
    }
  }
}

/** The customers screen of a big shop, while it picks a customer for a sale. */
import { reactive } from 'vue'
import { createServices } from '../../../../src/app/services'
import { CustomersCntrlr, type CustomersScreen } from '../../../../src/customers/CustomersCntrlr'
import { customerDocument } from '../../../../store-server/demoData/customers'
import { documentFeed } from '../../../harness/documentFeed'
import { longest } from './catalogue'

const SEARCHES = 1000

/** The longest search of the screen, from the typed text to the customers on show, and the longest of a filter that looks for the same. */
export function searchCustomers(customers: number): { search: number; filter: number } {
  const screen = openPicker(customers)
  const everybody = screen.foundCustomers()
  const texts = Array.from({ length: SEARCHES }, (_, number) => typed(number, customers))
  return {
    search: longest(texts, text => {
      // Asked again for the same text, the screen would answer without a search.
      screen.search = ''
      screen.search = text
      return screen.customersList()
    }),
    filter: longest(texts, text =>
      everybody.filter(customer => Object.values(customer).some(value => holds(value, text)))
    )
  }
}

const holds = (value: unknown, text: string) => String(value).toLowerCase().includes(text.toLowerCase())

function openPicker(customers: number): CustomersScreen {
  const { pouchPreChangesHelper, hand, endBatch } = documentFeed()
  const services = createServices({ pouchPreChangesHelper })
  const screen = reactive({} as CustomersScreen)
  CustomersCntrlr(screen, services)
  screen.pickText = 'Add to Sale'
  for (let number = 0; number < customers; number++) hand(customerDocument(number, 1_700_000_000_000 + number))
  endBatch()
  screen.customersList()
  return screen
}

/** What cashiers type: beginnings and ends of names and numbers, whole ones, and what nobody has. */
function typed(number: number, customers: number): string {
  const { first_name, last_name, phone_number } = customerDocument((number * 7919) % customers, 0)
  const names = [first_name[0], first_name.slice(0, 2), first_name, `${first_name} ${last_name}`, last_name]
  const kinds = [...names, phone_number.slice(0, 4), phone_number.slice(-4), phone_number, 'a', `none ${number}`]
  return kinds[number % kinds.length]
}

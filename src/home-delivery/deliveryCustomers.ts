/** Finding the customer of a delivery. */
import { computed } from 'vue'
import { freeCart, saleInWords } from '../cart/cartHandover'
import { unlessRefused, type ServerSale } from '../cart/serverSale'
import type { Services } from '../core/services'
import type { ListedPerson } from '../people/personDirectory'
import type { HomeDeliveryScreen } from './HomeDeliveryRetailCntrlr'

export interface DeliveryCustomers {
  search: string
  /** Those with the search text in any of their fields, by first name. */
  customersList(): readonly ListedPerson[]
  addThisCustomer2Delivery(customer: ListedPerson): Promise<void>
}

export function installDeliveryCustomers(screen: HomeDeliveryScreen, services: Services): void {
  const { appState, customerDataSvc, navHandler, salesServerApis } = services

  // Sorted once, not for each key. The search text begins with the first name, in lower case.
  const sorted = computed(() =>
    customerDataSvc.getAllCustomers().toSorted((one, other) => (one.searchText < other.searchText ? -1 : 1))
  )
  const found = computed(() => {
    const text = screen.search.trim().toLowerCase()
    return sorted.value.filter(({ searchText, otherText }) => searchText.includes(text) || otherText.includes(text))
  })

  /** Of the customer who was picked before, or a sale at the counter that is to be delivered now. */
  async function goesAlong(sale: ServerSale): Promise<boolean> {
    if (sale.bHomeDelivery) return false
    if (sale.customer_id && sale.customer_id === appState.customer_id_4delivery) return true
    return screen.confirmStep(`${saleInWords(services, sale)} is in the cart. Deliver it to this customer?`, 'Delivery')
  }

  const members: DeliveryCustomers = {
    search: '',
    customersList: () => found.value,
    addThisCustomer2Delivery: ({ person_id }) =>
      screen.runAlone(async () => {
        await freeCart(services, goesAlong)
        unlessRefused(await salesServerApis.addCustomer2SaleApi({ customer_id: person_id }))
        if (appState.currentState !== 'app.homeDeliveryRetail') return
        Object.assign(appState, { isHomeDelivery: true, customer_id_4delivery: person_id, deliverySaleid: undefined })
        navHandler.push('app.sales')
      })
  }
  Object.assign(screen, members)
}

/** What the home-delivery screen can ask of the store server. Most are calls of the customers and of the cart. */
import type { SavedOrder } from '../cart/salesServerApis'
import { wholeSale } from '../cart/serverSale'
import { call, refusalOr, restClient } from '../common/restClient'
import type { Services } from '../core/services'
import type { CustomersServerApis } from '../customers/customersServerApis'

type CustomerCalls = 'createCustomerApi' | 'updateCustomerApi' | 'deleteCustomerApi' | 'addCustomer2OrdersApi'

export interface HomeDeliveryServerApis extends Pick<CustomersServerApis, CustomerCalls> {
  importCustomerApi(settings?: { params?: object }): Promise<string>
  addNoteApi(note: object): Promise<string>
  /** The order becomes the sale in progress: whatever the cart holds is to be parked before. */
  loadDeliveryItemsBeforeCheckOutApi(order: { sale_id: number }): Promise<{ data?: SavedOrder }>
  /** @unused Gives "No customers" for any id: this client has no list to look the customer up in. */
  getCustomerByIdApi(customerId?: number | string): string
}

const calls = {
  importCustomerApi: call<object | undefined, unknown>('GET', 'customers/importCustomerRestApi', {
    writes: true,
    fails: refusalOr('importCustomerApi')
  }),
  addNoteApi: call<object, string>('GET', 'customers/SaveNotesRestApi', {
    writes: true,
    fails: refusalOr('addNoteApi')
  })
}

export function homeDeliveryServerApis(services: Services): HomeDeliveryServerApis {
  const { createCustomerApi, updateCustomerApi, deleteCustomerApi, addCustomer2OrdersApi } =
    services.customersServerApis
  const server = restClient(services, calls)
  return {
    createCustomerApi,
    updateCustomerApi,
    deleteCustomerApi,
    addCustomer2OrdersApi,
    importCustomerApi: settings => server.importCustomerApi(settings?.params).then(() => 'Customer Imported'),
    addNoteApi: note => server.addNoteApi(note).then(() => 'adding notes'),
    async loadDeliveryItemsBeforeCheckOutApi(request) {
      const answer = await services.salesServerApis.loadHDOrderApi(request)
      if (typeof answer === 'string') throw new Error(answer)
      const order = 'cart' in answer ? answer : answer.data
      return { data: order && wholeSale({ ...order, cart: Object.values(order.cart ?? {}) }) }
    },
    getCustomerByIdApi: customerId => (customerId === undefined ? '' : 'No customers')
  }
}

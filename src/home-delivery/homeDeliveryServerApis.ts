/** What the home-delivery screen can ask of the store server. Most are calls of the customers and of the cart. */
import type { SalesServerApis } from '../cart/salesServerApis'
import { call, refusalOr, restClient } from '../common/restClient'
import type { Services } from '../core/services'
import type { CustomersServerApis } from '../customers/customersServerApis'

type CustomerCalls = 'createCustomerApi' | 'updateCustomerApi' | 'deleteCustomerApi' | 'addCustomer2OrdersApi'

export interface HomeDeliveryServerApis extends Pick<CustomersServerApis, CustomerCalls> {
  importCustomerApi(settings?: { params?: object }): Promise<string>
  addNoteApi(note: object): Promise<string>
  /** With `bBill` the order becomes this client's sale in progress. */
  loadDeliveryItemsBeforeCheckOutApi: SalesServerApis['loadHDOrderApi']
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
    loadDeliveryItemsBeforeCheckOutApi: request => services.salesServerApis.loadHDOrderApi(request),
    getCustomerByIdApi: customerId => (customerId === undefined ? '' : 'No customers')
  }
}

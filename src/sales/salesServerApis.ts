import type { Services } from '../app/services'
import { call, named, restClient, type RestClient } from '../common/restClient'

const calls = {
  /** Resolves with the store server's sale. */
  addEmployee2SaleRestApi: call<{ employee_id: string | number }, unknown>('POST', 'sales/addEmployee2SaleRestApi', {
    fails: named('addCustomerApi')
  })
}

export type SalesServerApis = RestClient<typeof calls>

export function salesServerApis(services: Services): SalesServerApis {
  return restClient(services, calls)
}

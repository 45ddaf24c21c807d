import type { Services } from '../core/services'
import { call, named, restClient, type RestClient } from '../common/restClient'
import type { UniqueDetails } from '../common/screenKit/uniqueNumbers'

interface BulkCheck {
  uids: UniqueDetails[]
  bIncludeSold: boolean
}

interface SingleCheck {
  uId: string
  bEdit: boolean
  item_id?: string | number
  bIncludeSold: boolean
}

const checkFailed = { fails: named('validateUniqueDetails') }

const calls = {
  /** True when all numbers are free, else a text that names the taken ones. */
  validateBulkUniqueDetails: call<BulkCheck, true | string>('POST', 'items/validateBulkUniqueDetails', checkFailed),
  validateSingleUniqueNumber: call<SingleCheck, true | string>('POST', 'items/validateSingleUniqueNumber', checkFailed)
}

export type ItemsServerApis = RestClient<typeof calls>

export function itemsServerApis(services: Services): ItemsServerApis {
  return restClient(services, calls)
}

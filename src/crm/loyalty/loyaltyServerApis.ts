import type { Services } from '../../core/services'
import { call, restClient, wholeReply, type HttpReply, type RestClient } from '../../common/restClient'
import type { Loyalty } from './loyaltyDataSvc'

const calls = {
  saveLoyaltyApi: call<Loyalty, HttpReply<unknown>>('POST', 'loyalty/save', { resolves: 'reply', fails: wholeReply })
}

export type LoyaltyServerApis = RestClient<typeof calls>

export function loyaltyServerApis(services: Services): LoyaltyServerApis {
  return restClient(services, calls)
}

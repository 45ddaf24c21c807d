/** @unused The store server converts between the shop's records and the accounts program; the client only asks. */
import { call, restClient, wholeReply, type HttpReply, type RestClient } from '../common/restClient'
import type { Services } from '../core/services'

const whole = { resolves: 'reply', fails: wholeReply } as const

/** The store server reads all three from the body. */
const asImport = (params: object) => ({ method: 'POST', headers: { 'Content-Type': 'text/xml' }, params })

const calls = {
  importCustomerFromTally: call<object, HttpReply>('POST', 'tally/convertCustomerT2QV', { ...whole, sends: asImport }),
  importItemFromTally: call<object, HttpReply>('POST', 'tally/convertItemT2QV', { ...whole, sends: asImport }),
  /** The result comes later, as a push to this device. */
  exportFromQuorvane: call<object, HttpReply>('POST', 'tally/convertQuorvaneToTally', {
    ...whole,
    sends: (params: object) => ({ method: 'POST', params })
  }),
  getAllTallyDownloads: call<void, HttpReply<string[]>>('GET', 'tally/getAllTallyDownloads', whole)
}

export type TallyServerApis = RestClient<typeof calls>

export function tallyServerApis(services: Services): TallyServerApis {
  const server = restClient(services, calls)
  return {
    ...server,
    exportFromQuorvane: params =>
      server.exportFromQuorvane(Object.assign(params, { clientId: services.APPCONFIG.clientId }))
  }
}

/** Calls that concern all data of the store server at once. */
import type { Services } from '../app/services'
import { call, restClient } from '../common/restClient'

export interface DbManagersAndTimeMachineApis {
  /** Empties the shop, then the device. */
  resetDataBaseApi(record?: object): Promise<void>
}

const calls = { reset: call<object, unknown>('POST', 'demoApp/resetTendrikDbs') }

export function dbManagersAndTimeMachineApis(services: Services): DbManagersAndTimeMachineApis {
  const server = restClient(services, calls)
  return {
    async resetDataBaseApi(record = {}) {
      await server.reset({ ...record, restart: true })
      // Not before the server has agreed: a refusal must cost the device nothing.
      await services.tendrikPouchSvc.clearLocalPouchDBStorage()
      services.appEvents.emit('appLogOut')
    }
  }
}

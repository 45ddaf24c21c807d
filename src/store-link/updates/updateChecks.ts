/** After each login both programs are asked whether an update of theirs is pending. */
import type { Services } from '../../core/services'
import { call, restClient } from '../../common/restClient'
import { noteUpdate, type UpdateRecord, type UpdateSource } from './updateNotices'

export interface UpdateChecks {
  askStoreServer: () => Promise<void>
  askTerminalServer: () => Promise<void>
}

const calls = {
  isUpdateAvailable: call<{ serverId?: string }, UpdateRecord>('GET', 'tendrikUpdate/isUpdateAvailable')
}

export function updateChecks(services: Services): UpdateChecks {
  const { APPCONFIG, appState, configDataSvc, httpClient, loggerSvc } = services
  const storeServer = restClient(services, calls)

  // Shared end of both checks. It catches a failed reply, so callers may drop the promise. The
  // version is stored whether or not an update waits: a reply with only currentServerVersion 1.2
  // changes that field and no notice.
  async function take(
    source: UpdateSource,
    versionField: 'currentServerVersion' | 'terminalVersion',
    reply: Promise<UpdateRecord>
  ) {
    try {
      const record = await reply
      if (record.available) {
        appState.updateAvailable = true
        noteUpdate(appState, APPCONFIG, source, record)
      }
      APPCONFIG[versionField] = record.currentServerVersion
    } catch {
      // Nobody asked for the check; the next login tries again.
      loggerSvc.warn(`No answer about updates of the ${source}`)
    }
  }

  // Goes to the terminal's own server by its full address, whereas restClient serves the store
  // server's call. Being async, it turns an error while the parameters are gathered into a
  // rejection, which take catches.
  async function terminalAnswer(): Promise<UpdateRecord> {
    const { clientId, serverSerialNumber: serverId, terminalServer } = APPCONFIG
    const params = { clientId, serverIP: configDataSvc.getTendrikServerIp(), serverId, couchAuth: appState.couchAuth }
    const reply = await httpClient.get<UpdateRecord>(`${terminalServer}/terminalTendrikUpdate/isUpdateAvailable`, {
      params
    })
    return reply.data
  }

  return {
    // The serial number is read at each check, not at set-up, so the check names the shop that is
    // current at that login.
    askStoreServer: () =>
      take('server', 'currentServerVersion', storeServer.isUpdateAvailable({ serverId: APPCONFIG.serverSerialNumber })),
    askTerminalServer: () => take('client', 'terminalVersion', terminalAnswer())
  }
}

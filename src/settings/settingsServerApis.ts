/** The store server's calls about the shop's settings, backups and updates. */
import type { Services } from '../core/services'
import { call, errorOrReply, restClient, type HttpReply, type RestClient } from '../common/restClient'
import type { SettingsDocument } from './settingsDocument'

export interface BackupRequest {
  reason: string
  backUpLocation: string
}

export interface RestoreRequest {
  reason: string
  restoreLocation: string
}

/** Gives the whole reply. A failure gives the store server's own text, or the whole reply where it has none. */
const whole = { resolves: 'reply', fails: errorOrReply } as const

const calls = {
  BackupDBApi: call<void, unknown>('GET', 'config/BackupDBRestApi', { writes: true }),
  resetWholeSaleApi: call<void, HttpReply>('GET', 'sales/deleteWholeSaleRestApi', { writes: true, resolves: 'reply' }),
  appLogo: call<object, HttpReply>('POST', 'applicationSettings/appLogo', whole),
  updateApplicationSettingsApi: call<SettingsDocument, HttpReply>(
    'PUT',
    'applicationSettings/updateApplicationSettings',
    whole
  ),
  getApplicationSettingsApi: call<void, SettingsDocument>('GET', 'applicationSettings/getApplicationSettings'),
  changeDatabaseLocation: call<{ path: string }, HttpReply>('POST', 'backUpAndRestore/changeDatabaseLocation', whole),
  takeBackUpApi: call<BackupRequest, HttpReply>('POST', 'backUpAndRestore/takeBackUp', whole),
  listBackUpsApi: call<void, string[]>('GET', 'backUpAndRestore/listBackUps'),
  restoreBackUpApi: call<RestoreRequest, HttpReply>('POST', 'backUpAndRestore/restoreBackUp', whole),
  installUpdateApi: call<void, HttpReply>('GET', 'tendrikUpdate/installUpdate', whole),
  isUpdateAvailableApi: call<{ serverId?: string }, HttpReply>('GET', 'tendrikUpdate/isUpdateAvailable', whole),
  updateReceiptSequence: call<void, HttpReply>('POST', 'applicationSettings/updateReceiptSequence', whole),
  updateTKserver: call<void, HttpReply>('GET', 'tendrikUpdate/installUpdate', whole)
}

/** A terminal has a small server of its own, which updates it. */
const terminalCalls = (terminalServer = '') => ({
  updateTKclient: call<void, HttpReply>('GET', `${terminalServer}/terminalTendrikUpdate/installUpdate`, whole)
})

export type SettingsServerApis = RestClient<typeof calls & ReturnType<typeof terminalCalls>>

export function settingsServerApis(services: Services): SettingsServerApis {
  return restClient(services, { ...calls, ...terminalCalls(services.APPCONFIG.terminalServer) })
}

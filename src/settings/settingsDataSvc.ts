/**
 * The shop's settings as every screen reads them. A save goes to the store server; the new
 * document comes back by replication and replaces what screens see, here as on every device.
 */
import { toRaw } from 'vue'
import type { Services } from '../core/services'
import type { HttpReply } from '../common/restClient'
import type { ChangeListener } from '../store-link/databases/pouchPreChangesHelper'
import type { SettingsDocument } from './settingsDocument'
import type { BackupRequest, RestoreRequest } from './settingsServerApis'
import { mergedSettings, sharedSettings } from './terminalSettings'

export interface SettingsDataSvc {
  /** Called after each change of the settings. One listener a name. */
  registerForSettingsChange(name: string, listener: () => void): void
  /** Saves the whole document. Once the server has taken it, screens here see it too. */
  updateSettings(document: SettingsDocument): Promise<HttpReply>
  /** Drops what a form has changed and not saved: the last delivered settings are back. */
  restoreSettings(): void
  getFullSettingsJsonCopy(): SettingsDocument
  BackupDB(): Promise<unknown>
  resetSales(): Promise<HttpReply>
  takeBackUp(request: BackupRequest): Promise<HttpReply>
  changeDatabaseLocation(path: string): Promise<HttpReply>
  listBackUps(): Promise<string[]>
  restoreBackUp(request: RestoreRequest): Promise<HttpReply>
  updateServer(): Promise<HttpReply>
  isUpdateAvailable(): Promise<HttpReply>
  updateReceiptSequence(): Promise<HttpReply>
}

export function settingsDataSvc(services: Services): SettingsDataSvc {
  const {
    APPCONFIG,
    appEvents,
    appState,
    loggerSvc,
    pouchPreChangesHelper,
    settingsServerApis: server,
    utilsSvc
  } = services
  const listeners = new Map<string, () => void>()
  let delivered: SettingsDocument | undefined

  function show(document: SettingsDocument): void {
    const shared = structuredClone(document)
    appState.ConfigurationsData = shared
    appState.currency_sym = shared.currencySymbol?.value
    appState.mergedConfigurationsData = mergedSettings(shared, APPCONFIG.terminalAppName)
    for (const listener of listeners.values()) listener()
  }

  function forgetLastShop(): void {
    Object.assign(appState, {
      ConfigurationsData: undefined,
      mergedConfigurationsData: undefined,
      currency_sym: undefined
    })
  }

  /** Screens of a named terminal hand in what they see, which is not what the shop shares. */
  function documentToSave(document: SettingsDocument): SettingsDocument {
    const isMerged = toRaw(document) === toRaw(appState.mergedConfigurationsData)
    if (!isMerged || !APPCONFIG.terminalAppName || !delivered) return document
    return sharedSettings(document, delivered, APPCONFIG.terminalAppName)
  }

  const keeper: ChangeListener<SettingsDocument & { _id: string; _rev: string }> = {
    handle({ doc, isRemoved }) {
      if (isRemoved) return loggerSvc.error('The settings were deleted: not expected to come here')
      delivered = doc
      show(doc)
    },
    // An off-site view has already put its own settings there: only a login clears them.
    reset: () => void (delivered = undefined)
  }
  appEvents.on('employeeLogginSuccess', () => delivered || forgetLastShop())
  pouchPreChangesHelper.listenToCoreDBChanges('tendrikApplicationSettings', keeper)

  return {
    registerForSettingsChange: (name, listener) => void listeners.set(name, listener),
    async updateSettings(document) {
      const saved = utilsSvc.clone(documentToSave(document))
      const before = delivered
      const reply = await server.updateApplicationSettingsApi(saved)
      // Replication may have been faster, and knows what others have saved meanwhile.
      if (delivered === before) show(saved)
      return reply
    },
    restoreSettings: () => delivered && show(delivered),
    getFullSettingsJsonCopy: () => utilsSvc.clone(appState.ConfigurationsData ?? {}),
    BackupDB: () => server.BackupDBApi(),
    resetSales: () => server.resetWholeSaleApi(),
    takeBackUp: request => server.takeBackUpApi(request),
    changeDatabaseLocation: path => server.changeDatabaseLocation({ path }),
    listBackUps: () => server.listBackUpsApi(),
    restoreBackUp: request => server.restoreBackUpApi(request),
    updateServer: () => server.installUpdateApi(),
    isUpdateAvailable: () => server.isUpdateAvailableApi({ serverId: APPCONFIG.serverSerialNumber }),
    updateReceiptSequence: () => server.updateReceiptSequence()
  }
}

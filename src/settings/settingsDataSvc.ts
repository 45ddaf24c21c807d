/**
 * The shop's settings as every screen reads them. A save goes to the store server; the new
 * document comes back by replication and replaces what screens see, here as on every device.
 */
import { toRaw } from 'vue'
import type { Services } from '../core/services'
import { inTurn } from '../core/inTurn'
import type { HttpReply } from '../common/restClient'
import { withDifference } from '../common/withDifference'
import { sendOnce } from '../common/writeOnce'
import type { ChangeListener } from '../store-link/databases/pouchPreChangesHelper'
import type { SettingsDocument } from './settingsDocument'
import type { BackupRequest, RestoreRequest } from './settingsServerApis'
import { mergedSettings, sharedSettings } from './terminalSettings'

type SaveReply = Pick<HttpReply, 'statusText'>

export interface SettingsDataSvc {
  /**
   * @unused Called after each change of the settings. One listener a name. There is none: screens follow `appState`.
   */
  registerForSettingsChange(name: string, listener: () => void): void
  /**
   * Saves what was changed in the document since it was `opened`, after the saves before it. Once the server has taken
   * it, screens here see it too. Without `opened` it is what screens see, changed in place.
   */
  updateSettings(document: SettingsDocument, opened?: SettingsDocument): Promise<SaveReply>
  getFullSettingsJsonCopy(): SettingsDocument
  /** @unused The settings screen takes its backups with `takeBackUp`. */
  BackupDB(): Promise<unknown>
  resetSales(): Promise<HttpReply>
  takeBackUp(request: BackupRequest): Promise<HttpReply>
  changeDatabaseLocation(path: string): Promise<HttpReply>
  listBackUps(): Promise<string[]>
  restoreBackUp(request: RestoreRequest): Promise<HttpReply>
  /** @unused */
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
  let saves = inTurn()
  /** The newest that the store server is known to have. */
  let delivered: SettingsDocument | undefined
  /** What screens see, before they change it in place. */
  let shown: SettingsDocument = {}
  /** The document that the latest running save was given. */
  let underWay: SettingsDocument | undefined

  function show(document: SettingsDocument): void {
    shown = document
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

  /** Replication and the answers to saves overtake each other. */
  function take(document: SettingsDocument): boolean {
    const isNews = !delivered || generationOf(document) >= generationOf(delivered)
    if (isNews) delivered = document
    return isNews
  }

  /** A store server may still give the settings as they were before its last answer. */
  async function newerThan(known: SettingsDocument): Promise<SettingsDocument> {
    const stored = await server.getApplicationSettingsApi().catch(() => known)
    return generationOf(stored) > generationOf(known) ? stored : known
  }

  /** The whole document goes out, and a store server may put it in the place of what others have saved. */
  async function save(edited: SettingsDocument, opened: SettingsDocument): Promise<SaveReply> {
    const ownSaves = saves
    const changedHere = (present: SettingsDocument) => withDifference(present, opened, edited)
    let sent = edited
    const { result } = await sendOnce<SaveReply, SaveReply>(services, {
      what: 'The change',
      async send() {
        sent = changedHere(await newerThan(delivered ?? opened))
        return server.updateApplicationSettingsApi(sent)
      },
      async check() {
        const stored = await server.getApplicationSettingsApi()
        return JSON.stringify(changedHere(stored)) === JSON.stringify(stored) ? { statusText: 'OK' } : undefined
      }
    })
    const stored = await newerThan(sent)
    // Unless another shop was chosen meanwhile.
    if (saves === ownSaves) take(stored)
    return result
  }

  const keeper: ChangeListener<SettingsDocument & { _id: string; _rev: string }> = {
    handle({ doc, isRemoved }) {
      if (isRemoved) return loggerSvc.error('The settings were deleted: not expected to come here')
      if (take(doc) && !underWay) show(doc)
    },
    // An off-site view has already put its own settings there: only a login clears them.
    reset() {
      delivered = undefined
      shown = {}
      // A save that the last shop has never answered must hold back none of the next.
      underWay = undefined
      saves = inTurn()
    }
  }
  appEvents.on('employeeLogginSuccess', () => delivered || forgetLastShop())
  pouchPreChangesHelper.listenToCoreDBChanges('tendrikApplicationSettings', keeper)

  return {
    registerForSettingsChange: (name, listener) => void listeners.set(name, listener),
    updateSettings(document, opened) {
      const edited = utilsSvc.clone(documentToSave(document))
      const before = opened ?? shown
      // A named terminal has two documents on show: a change in one of them stands in both.
      if (!opened) show(edited)
      underWay = edited
      return saves(() => save(edited, before)).finally(() => {
        if (underWay !== edited) return
        underWay = undefined
        // Also after a refusal, or the refused change would go out with the next one.
        if (delivered) show(delivered)
      })
    },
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

const generationOf = ({ _rev = '0' }: SettingsDocument) => parseInt(_rev)

/**
 * Reacts to what the store server and a terminal's own server push: pending and running
 * updates, print jobs, finished exports, marketplace invoices. It offers nothing to call.
 */
import type { Services } from '../../core/services'
import type { Socket } from '../../platform/socketClient'
import { movingHandlers, type LinkHandlers } from './linkHandlers'
import { marketplaceInvoices } from './marketplaceInvoice'
import { printJobs } from './printJobs'
import { showTallyExport, type TallyExportResult } from './tallyExport'
import { updateChecks } from './updateChecks'
import { forgetUpdates, noteUpdate, type UpdateRecord, type UpdateSource } from './updateNotices'
import { updateProgress } from './updateProgress'

export type TendrikUpdateSvc = Record<string, never>

/**
 * What differs between the two servers; follow does the rest alike for both.
 */
interface PushingServer {
  source: UpdateSource
  connected: 'tendrikSocktServr_Connctd' | 'terminalTendrikSocktServr_Connctd'
  /** Nothing while its pushes are not for us. */
  link(): Socket | undefined
  /** Beside those of its updates. */
  handlers: LinkHandlers
  askForUpdate(): Promise<void>
}

/**
 * The cloud build returns before it subscribes to anything. Elsewhere the state is emptied first,
 * so that notices are added to a known start.
 */
export function tendrikUpdateSvc(services: Services): TendrikUpdateSvc {
  const { APPCONFIG, appEvents, appState, configDataSvc, loggerSvc, tendrikSocktServr } = services
  if (APPCONFIG.appName === 'cloud') return {}
  forgetUpdates(appState)
  // The next shop's server has updates of its own, and each login asks for them.
  appEvents.on('tendrikServerInitDone', () => forgetUpdates(appState))
  const { askStoreServer, askTerminalServer } = updateChecks(services)

  follow(services, {
    source: 'server',
    connected: 'tendrikSocktServr_Connctd',
    // A function, not a value: socketServer is replaced when the shop changes, and follow needs
    // the one of the moment.
    link: () => tendrikSocktServr.socketServer,
    handlers: {
      tallyExportDone: (result: TallyExportResult) => void showTallyExport(services, result),
      registerQuorvSale: marketplaceInvoices(services),
      ...(configDataSvc.isOnHostTendrikClient() && printJobs(services))
    },
    askForUpdate: askStoreServer
  })
  follow(services, {
    source: 'client',
    connected: 'terminalTendrikSocktServr_Connctd',
    // Asked anew at each connection, so a change of the setting counts from the next one.
    link: () => (tendrikSocktServr.isTerminalUpdateEnabled() ? tendrikSocktServr.terminalSocketServer : undefined),
    handlers: { updaterMessage: (message: unknown) => loggerSvc.debug(message) },
    askForUpdate: askTerminalServer
  })
  return {}
}

/**
 * Each server has its own progress and its own isHeard. When one server comes back, the overlay
 * that the other's update put up stays.
 */
function follow(services: Services, { source, connected, link, handlers, askForUpdate }: PushingServer): void {
  const { APPCONFIG, appEvents, appState } = services
  const progress = updateProgress(services)
  let isHeard = false
  const listenOn = movingHandlers({
    updateAvailable: (record: UpdateRecord) => noteUpdate(appState, APPCONFIG, source, record),
    updateStarted: () => progress.started(),
    prepare2Restart: () => progress.prepareRestart(),
    ...handlers
  })

  appEvents.on(connected, () => {
    // Comes before the look at the link, so that an overlay is removed even when link gives
    // nothing.
    progress.serverIsBack()
    const current = link()
    if (!current) return
    listenOn(current)
    // Stays true from the first link on, so later logins ask even while the connection is down; a
    // failed check only leaves a warning.
    isHeard = true
  })
  appEvents.on('employeeLogginSuccess', () => {
    if (isHeard) void askForUpdate()
  })
}

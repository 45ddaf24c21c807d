/**
 * Reacts to what the store server and a terminal's own server push: pending and running
 * updates, print jobs, finished exports, marketplace invoices. It offers nothing to call.
 */
import type { Services } from '../../app/services'
import { movingHandlers, type LinkHandlers } from './linkHandlers'
import { marketplaceInvoices } from './marketplaceInvoice'
import { printJobs } from './printJobs'
import { showTallyExport, type TallyExportResult } from './tallyExport'
import { updateChecks } from './updateChecks'
import { forgetUpdates, noteUpdate, type UpdateRecord, type UpdateSource } from './updateNotices'
import { updateProgress } from './updateProgress'

export type TendrikUpdateSvc = Record<string, never>

export function tendrikUpdateSvc(services: Services): TendrikUpdateSvc {
  const { APPCONFIG, appEvents, appState, configDataSvc, loggerSvc, tendrikSocktServr } = services
  if (APPCONFIG.appName === 'cloud') return {}
  forgetUpdates(appState)

  const checks = updateChecks(services)
  const progress = updateProgress(services)
  const updateHandlers = (source: UpdateSource): LinkHandlers => ({
    updateAvailable: (record: UpdateRecord) => noteUpdate(appState, APPCONFIG, source, record),
    updateStarted: () => progress.started(),
    prepare2Restart: () => progress.prepareRestart()
  })

  const listenToStore = movingHandlers({
    ...updateHandlers('server'),
    tallyExportDone: (result: TallyExportResult) => void showTallyExport(services, result),
    registerQuorvSale: marketplaceInvoices(services),
    ...(configDataSvc.isOnHostTendrikClient() && printJobs(services))
  })
  const listenToTerminal = movingHandlers({
    ...updateHandlers('client'),
    updaterMessage: (message: unknown) => loggerSvc.debug(message)
  })

  let isStoreHeard = false
  let isTerminalHeard = false

  appEvents.on('tendrikSocktServr_Connctd', () => {
    progress.serverIsBack()
    if (tendrikSocktServr.socketServer) listenToStore(tendrikSocktServr.socketServer)
    isStoreHeard = true
  })
  appEvents.on('terminalTendrikSocktServr_Connctd', () => {
    progress.serverIsBack()
    if (!tendrikSocktServr.terminalSocketServer || !tendrikSocktServr.isTerminalUpdateEnabled()) return
    listenToTerminal(tendrikSocktServr.terminalSocketServer)
    isTerminalHeard = true
  })
  appEvents.on('employeeLogginSuccess', () => {
    if (isStoreHeard) void checks.askStoreServer()
    if (isTerminalHeard) void checks.askTerminalServer()
  })
  return {}
}

/** The one way from the report screens to the reports. */
import type { ReportKit } from '../bills/reportKit'
import type { Services } from '../core/services'
import type { DatabaseChoice } from '../transactions/databaseChoice'

export interface ReportDataSvc extends ReportKit {
  /** Decides which copy of the shop's data all later reports read. */
  setDatabase(): Promise<void>
}

export function reportDataSvc(services: Services): ReportDataSvc {
  const { APPCONFIG, appState, tendrikPouchSvc } = services

  const reportDatabase: DatabaseChoice = () => {
    if (APPCONFIG.bAccessRemoteReports) return tendrikPouchSvc.getThisRemotePouchDB('maindb')
    const isOffsite = appState.offsiteView && !appState.cloudOnlineView
    if (appState.clientType !== 'MobileApp' || isOffsite) return tendrikPouchSvc.getThisLocalPouchDB('maindb')
    return tendrikPouchSvc.getThisDBForReports('maindb')
  }

  async function setDatabase(): Promise<void> {
    for (const reader of [services.salesQuerySvc, services.recQuerySvc]) reader.setDB(reportDatabase)
  }

  void setDatabase()
  return { setDatabase, reportCommonFunction: services.reportKit.reportCommonFunction }
}

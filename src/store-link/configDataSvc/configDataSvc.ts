/** What kind of client and what kind of link this is, and where the server's calls are. */
import type { AppName } from '../../app/buildConfig'
import type { Services } from '../../app/services'
import type { AccessType, CoreData, RememberedServer, TendrikElements } from '../serverRecords'
import type { RunEnvironment } from './runEnvironment'

export interface ConfigDataSvc extends RunEnvironment {
  setConnectionType(type: AccessType): void
  isOnSiteAccess(): boolean
  isOffSiteAccess(): boolean
  isOnlineAccess(): boolean
  isNotOnSiteAccess(): boolean
  /** True when no off-site or online view is open. */
  isOffSiteServerGoingLive(): boolean
  bringOffsiteApp2Live(): void

  /** The remembered server that an off-site or online view shows. */
  setOffSiteServerDetails(entry: RememberedServer): void
  getOffSiteServerDetails(): RememberedServer | undefined
  isThisCurrentOffSiteServer(serverId: string | undefined, appName: string | undefined): boolean

  /** Nothing before the first link. */
  getTendrikServerIp(): string | undefined
  /** App type of the link. */
  readonly appName: AppName
  getAppName(): AppName
  /** Address of the REST call "module/call"; nothing when it can't be made. */
  from(key: string): string | undefined
  getTendrikElement<Name extends keyof TendrikElements>(name: Name): TendrikElements[Name] | undefined
  getConfigDataToStore4OffSiteApp(): CoreData
  loadOffSiteAppStoredConfig(): void

  /** Opens the first screen of a new link: login, or the app choice of demonstration builds. */
  switch2Home(): void
  /** True: in every build the collections follow the databases, or one shop would show another's data. */
  listen2DBChangeEvents(): boolean
}

export function configDataSvc(_services: Services): ConfigDataSvc {
  throw new Error('configDataSvc is being written')
}

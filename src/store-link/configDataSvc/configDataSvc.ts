/** What kind of client and what kind of link this is, and where the server's calls are. */
import type { AppName, AppType } from '../../core/buildConfig'
import type { Services } from '../../core/services'
import {
  ACCESS_TYPE,
  type AccessType,
  type CoreData,
  type RememberedServer,
  type TendrikElements
} from '../serverRecords'
import { runEnvironment, type RunEnvironment } from './runEnvironment'

export interface ConfigDataSvc extends RunEnvironment {
  /** Live link, or a view of a remembered shop. Screens see it as `offsiteView` and `cloudOnlineView`. */
  readonly connectionType: AccessType
  setConnectionType(type: AccessType): void
  isOnSiteAccess(): boolean
  isOffSiteAccess(): boolean
  /** @unused */
  isOnlineAccess(): boolean
  isNotOnSiteAccess(): boolean
  bringOffsiteApp2Live(): void

  /** The remembered server that an off-site or online view shows. */
  setOffSiteServerDetails(entry: RememberedServer): void
  getOffSiteServerDetails(): RememberedServer | undefined
  isThisCurrentOffSiteServer(serverId: string | undefined, appName: string | undefined): boolean

  /** Nothing without a link. */
  getTendrikServerIp(): string | undefined
  /** App type of the link, or of the build without one. */
  getAppName(): AppName
  /** Address of the REST call "module/call"; nothing when it can't be made. */
  from(key: string): string | undefined
  getTendrikElement<Name extends keyof TendrikElements>(name: Name): TendrikElements[Name] | undefined
  getConfigDataToStore4OffSiteApp(): CoreData
  loadOffSiteAppStoredConfig(): void

  /** Opens the first screen of a new link: login, or the app choice of demonstration builds. */
  switch2Home(): void
}

/** With a key behind it this is no valid address: calls of a view without its server fail at once. */
const NOWHERE = 'http://localhost:3000'

export function configDataSvc(services: Services): ConfigDataSvc {
  const { APPCONFIG, appState, navHandler, storeLink } = services
  let connectionType: AccessType = ACCESS_TYPE.ONSITE
  let offSiteServer: RememberedServer | undefined
  let storedCoreData: CoreData | undefined

  const has = (type: AccessType) => connectionType === type
  const getAppName = () => storeLink.server?.appName ?? APPCONFIG.appName
  const coreData = (): CoreData => (has(ACCESS_TYPE.ONSITE) ? storeLink.coreData : storedCoreData) ?? {}

  function setConnectionType(type: AccessType): void {
    connectionType = type
    Object.assign(appState, { offsiteView: has(ACCESS_TYPE.OFFSITE), cloudOnlineView: has(ACCESS_TYPE.ONLINE) })
    if (!has(ACCESS_TYPE.ONSITE)) storeLink.end()
  }

  return {
    ...runEnvironment(services),

    get connectionType() {
      return connectionType
    },
    setConnectionType,
    isOnSiteAccess: () => has(ACCESS_TYPE.ONSITE),
    isOffSiteAccess: () => has(ACCESS_TYPE.OFFSITE),
    isOnlineAccess: () => has(ACCESS_TYPE.ONLINE),
    isNotOnSiteAccess: () => !has(ACCESS_TYPE.ONSITE),
    bringOffsiteApp2Live: () => setConnectionType(ACCESS_TYPE.ONSITE),

    setOffSiteServerDetails: entry => void (offSiteServer = entry),
    getOffSiteServerDetails: () => offSiteServer,
    isThisCurrentOffSiteServer(serverId, type) {
      if (!offSiteServer) return false
      const { serverSerilaNumber, appName: shownType } = offSiteServer.serverInfo
      return serverSerilaNumber === serverId && shownType === type
    },

    getTendrikServerIp: () => storeLink.server?.serverIp,
    getAppName,

    from(key) {
      if (!has(ACCESS_TYPE.ONSITE)) return NOWHERE + key
      if (!storeLink.coreData) {
        storeLink.reportOutage()
        return undefined
      }
      const [module = '', call = ''] = key.split('/')
      return storeLink.coreData.restApis[getAppName() as AppType]?.[module]?.[call]
    },
    getTendrikElement: name => coreData().elementsData?.[name],
    getConfigDataToStore4OffSiteApp: () => ({ ...storeLink.coreData }),
    loadOffSiteAppStoredConfig: () => void (storedCoreData = offSiteServer?.coreData),

    switch2Home() {
      const picksApp = APPCONFIG.appRunLocation === 'cloud' || APPCONFIG.appName === 'combo'
      navHandler.push(picksApp ? 'app.chooseapptype' : 'app.login')
    }
  }
}

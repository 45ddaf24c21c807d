/** The values and events that tell the rest of the client about the link to the store server. */
import type { AppType } from '../core/buildConfig'
import type {
  FoundServer,
  RememberedServer,
  ServerChoice,
  TendrikServerConfig,
  TendrikServerDetails
} from './serverRecords'

/** Identifies a set of replicas. */
export interface DatabaseSetName {
  appName: string
  serverSerilaNumber: string
  serverIp: string
}

declare module '../core/appState' {
  interface AppState {
    /** Whether the chosen server answers, by its last call and by its push socket. */
    isTendrikServerAvailable?: boolean
    /** While true, store-server calls show no loading overlay. */
    disableRestApiLoading?: boolean
    /** Unique id of this device; absent until the device has told it. */
    mobileClientId?: string
    /** Session id that the chosen server gave last. */
    mappsessionid?: string

    /** How far the newest link is; nothing before the first. "failed" and "noStorage" until the next try. */
    serverLinkStep?: 'connecting' | 'failed' | 'noStorage' | 'ready'
    /** True in the view of a remembered server's replicas without any server. */
    offsiteView?: boolean
    /** True in the view that the cloud relay keeps current. */
    cloudOnlineView?: boolean

    /** Remembered servers by serial number. Their `connectionType` tells whether they answer now. */
    recentlyConnectedServerInfos?: Record<string, RememberedServer>
    /** Servers on the network that are not remembered, by server id. */
    tendrikQuorvServers4MAPP?: Record<string, FoundServer>
    /** What a terminal found on the network. */
    tendrikServerList?: FoundServer[]
    /** True while the local network is searched for servers: "My Shops" says so. */
    isSearchingServers?: boolean
  }
}

declare module '../core/appEvents' {
  interface AppEvents {
    /** The user's choice of a live server. */
    onTendrikServerSelect: ServerChoice
    /** App type picked on the app-type screen of demonstration builds. */
    DemoLoginCntrlr_onAppSelect: AppType
    /** Demonstration builds: the picked app's server is ready for the login. */
    onAppSelectDone: undefined

    /** A new link begins: everything of the earlier one is over. */
    tendrikServerInitDone: TendrikServerDetails
    /** Asks for the replicas of this server. The latest asked wins. */
    initPouchSvc: TendrikServerConfig
    /** The replicas asked for last are open, with their server behind them. */
    pouchSvcInitDone: DatabaseSetName
    /** The same for an off-site or online view. */
    offSitePouchSvcInitDone: DatabaseSetName
    /** Follows pouchSvcInitDone. Nothing here waits for it: the lists are filled by pouchPreChangesHelper. */
    syncToNewPouchDB: TendrikServerDetails
    /** The server has been out of reach for a minute. */
    serverUnreachable: undefined

    /** The remembered servers have been read: ask which of them answer. */
    checkIfRecentlyConntdSrvrsAreLive: undefined
    /** The login has been noted: the shop is among the remembered servers. Nothing here waits for it. */
    savedServerConnectionInfo: undefined

    /** Comes at every connection, so install handlers only when `socketServer` is another than before. */
    tendrikSocktServr_Connctd: undefined
    terminalTendrikSocktServr_Connctd: undefined
  }
}

/**
 * The records on the road to a store server. Their field names, misspelt ones included, are
 * those of the server and of the documents stored on devices.
 */
import type { AppName, AppType } from '../core/buildConfig'
import type { AppState, ShopSettings } from '../core/appState'

/** Live link, the replicas alone, or the replicas kept current by the cloud relay. */
export const ACCESS_TYPE = { ONSITE: 0, OFFSITE: 1, ONLINE: 2 } as const
export type AccessType = (typeof ACCESS_TYPE)[keyof typeof ACCESS_TYPE]

/** Asks for a link: payload of onTendrikServerSelect. What is missing stays as it was chosen last. */
export interface ServerChoice {
  serverIp?: string
  appName?: AppName
  port?: number | string
}

/** The server of one link: payload of tendrikServerInitDone, a copy that later choices leave alone. */
export interface TendrikServerDetails {
  serverIp: string
  appName: AppName
  port?: number | string
  tendrikServerUrl: string
}

/** What a store server says of itself to anybody who asks. */
export interface PingAnswer {
  name?: string
  serverId?: string
  appType?: string
  brand?: string
  port?: number | string
  serverIp?: string
  server?: string
  hostname?: string
  locationName?: string
}

/** A store server seen on the local network. */
export interface FoundServer {
  name: string
  serverId: string
  appName: AppName
  serverIp: string
  port: number | string
  tendrikServerUrl: string
  locationName?: string
  server?: string
  hostName?: string
}

/** Where a CouchDB is and which databases of it the client replicates. */
export interface CouchParameters {
  Host: string
  Port: number | string
  UserName?: string
  Password?: string
  DBPrefix: string
  DBs: Record<string, { appSpecific?: boolean; bNoRemoteDB?: boolean }>
  dbUrl?: string
}

/** The relay that holds a copy of the shop's databases for the online view. */
export interface RelayParameters extends Omit<CouchParameters, 'DBs'> {
  DBs: string[]
}

/** The server connection record: payload of initPouchSvc, and `serverInfo` of a remembered server. */
export interface TendrikServerConfig {
  serverSerilaNumber: string
  /** A call that comes twice with one key is carried out once. */
  knowsCallKeys?: boolean
  localCouch: CouchParameters
  /** The service that knows the relays. */
  cloudCouch?: { host: string; ssl?: boolean; apiKey: string; api: { cloudSyncDetails: string } }
  applicationSettings?: ShopSettings
  locationName?: string
  appName: AppName
  serverIp: string
  port?: number | string
  tendrikServerUrl: string
  connectionType?: AccessType
  onlineCouch?: RelayParameters
}

/** Module → call → address. */
export type RestAddresses = Record<string, Record<string, string>>

/** The address map as the server sends it: a section for each app type, and who the server is. */
export type RestApis = Partial<Record<AppType, RestAddresses>> & { serverConfig: TendrikServerConfig }

/** Form fields that the server defines, by set. Each feature declares the sets that it reads. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by the features
export interface TendrikElements {}

/** What a remembered server's views need of the server: both parts as they were at the last login. */
export interface CoreData {
  restApis?: RestApis
  elementsData?: TendrikElements
}

/** The session values that are kept with a remembered server and restored by its views. */
export type RememberedUser = Pick<
  AppState,
  'restaurant' | 'hideMenuAfterLout' | 'RunLocation' | 'isLoggedIn' | 'loggedInEmployeeId' | 'userEntitlements'
>

/** One server that somebody has logged in to from this device. */
export interface RememberedServer {
  connectionCount: number
  serverInfo: TendrikServerConfig
  /** ISO date and time of the last login. */
  lastConnectedTime: string
  userInfo: RememberedUser
  coreData: CoreData
}

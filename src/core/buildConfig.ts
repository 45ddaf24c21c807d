/**
 * What differs between the builds of the client: one record a build (see builds.ts).
 * It is shared and changes at run time: login turns "connect" into "crm", the update
 * checks note the versions of the programs they ask.
 */

export const APP_TYPES = ['retail', 'restaurant', 'lodging', 'petrolbunk', 'crm', 'connect'] as const
export type AppType = (typeof APP_TYPES)[number]
/** Demonstration builds serve several app types and begin without one. */
export type AppName = AppType | 'combo' | 'cloud'

/** Phone numbers of the maker's help, by what it is about; each list has at least one. */
export interface SupportNumbers {
  technical: string[]
  training: string[]
  others: string[]
}

export interface BuildConfig {
  EnableOffSiteAccess: boolean
  baseServerPath: string
  server: string
  PORT: Partial<Record<AppName, number>>
  appName: AppName
  appRunLocation: 'mobileDevice' | 'terminal' | 'cloud'
  versionNumber: string
  bMarketing: boolean
  runEnvironment: 'mobileDevice' | 'electron' | 'nodeWebKit' | 'cloud' | 'development'
  clientType: string
  port: number
  appVersion: string
  transLimit: number
  cleanupCounterValue: number
  brand: string
  supportNos: SupportNumbers
  supportEmail: string
  /** Where orders to suppliers are handed over to be mailed; ends with a slash. */
  mailSenderRoot: string
  /** Host of the maker's demonstration in the cloud, where a build has one. */
  cloudDemoHost?: string
  /** Host of the remote view's gateway, where it is not the store server's. */
  remoteViewHost?: string
  /** Account of the demonstration builds' automatic login. */
  demoLogin?: { userName: string; password: string }
  /** The CouchDB through which devices share their notes, where a build has one. */
  notesCouch?: { url: string; userName: string; password: string }

  isTerminal?: boolean
  bLocalServer?: boolean
  bLogApi?: boolean
  logLevel?: string
  isTerminalApp?: boolean
  terminalServer?: string
  terminalAppName?: string
  bAccessRemoteReports?: boolean
  bTimeMachine?: boolean
  clientId?: string
  serverSerialNumber?: string
  currentServerVersion?: string | number
  terminalVersion?: string | number
}

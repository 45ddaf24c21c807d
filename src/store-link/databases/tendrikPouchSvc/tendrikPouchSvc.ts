/**
 * Owns the databases on the device: the replicas of the chosen shop, opened on initPouchSvc,
 * and the clients database, which outlives every shop.
 */
import type { Services } from '../../../core/services'
import type { Database } from '../../../platform/localDatabases'
import type { RememberedServer, TendrikServerConfig } from '../../serverRecords'
import type { DatabaseName } from '../storedDocument'
import type { TendrikPouch } from '../tendrikPouchSvcHelper'
import { clientsDatabase } from './clientsDatabase'
import { demoUser } from './demoUser'
import { markerCheck } from './markerCheck'
import { rememberedServers } from './rememberedServers'
import { replicaSet } from './replicaSet'
import { stateCodes } from './stateCodes'
import { terminalName } from './terminalName'
import { typedAddress } from './typedAddress'

/** The address typed by hand last: "host:port" of the server and, where it has one of its own, of its CouchDB. */
export interface CloudIp {
  ip?: string
  couchIp?: string
}

export interface IndianState {
  state_name: string
}

declare module '../../../core/appEvents' {
  interface AppEvents {
    /** The shop's replicas are no longer there: what was read from them no longer holds. */
    pouchSvcClosed: undefined
  }
}

export interface TendrikPouchSvc {
  /** Each of these gives nothing while no set is open and for a database that the shop lacks. */
  getThisLocalPouchDB(name: DatabaseName): Database | undefined
  getThisRemotePouchDB(name: DatabaseName): Database | undefined
  /** @unused The server's database on the server's own machine, the replica elsewhere. */
  getThisDB(name: DatabaseName): Database | undefined
  getThisLocalPouchDBContoller(name: DatabaseName): TendrikPouch | undefined
  /**
   * The replica, which has an index and needs no server. While it is behind, the server's database if that answers;
   * if not, and the replica has never been whole, the user is told.
   */
  getThisDBForReports(name: DatabaseName): Promise<Database | undefined>
  /** The server is back after a silence: the replicas follow it again. */
  resumeReplication(): void

  /** Clears the shop's replicas when they come from another database than the server's present one. */
  compareLocalPouchWithCouchDB(local: Database): Promise<void>
  /** Deletes what the device holds of the shop and copies it anew. Rejects with a text. */
  clearLocalPouchDBStorage(): Promise<'done'>

  /** Save a typed address before choosing its server: the replicas then copy from `couchIp`. */
  saveCloudIp(ip: string, couchIp: string): Promise<void>
  getCloudIp(): Promise<CloudIp>
  deleteServerConnectionInfo(server: RememberedServer): Promise<void>
  isThisTKServerInfoIsStored(
    server: { serverId?: string } | Pick<TendrikServerConfig, 'serverSerilaNumber'>
  ): RememberedServer | undefined

  /** Calls back with the demonstration's account once the databases are open. */
  getDemoLoginUserCreds(callback: (account: { userName: string; password: string }) => void): void
  /** States for pickers. The same reactive list each time; it fills when the shop's data arrives. */
  getStateList(): readonly IndianState[]
  /** State code without leading zero → state. */
  getStateListObj(): Readonly<Record<string, IndianState>>

  /** Gives this terminal a name, and with it settings of its own. */
  registerTerminalAppName(name: string): Promise<void>
}

const INCOMPLETE_COPY =
  'This device has never copied the whole shop, and the shop’s server does not answer. Sales and payments may be missing from the figures.'

export function tendrikPouchSvc(services: Services): TendrikPouchSvc {
  const { APPCONFIG, configDataSvc, loggerSvc, popups } = services
  const clients = clientsDatabase(services)
  const { couchUrlOf, ...address } = typedAddress(services, clients)
  const replicas = replicaSet(services, couchUrlOf)

  function replicaOf(name: DatabaseName): TendrikPouch | undefined {
    const replica = replicas.get(name)
    if (!replica && replicas.isOpen) loggerSvc.error(`${configDataSvc.getAppName()} App DB name: ${name}`)
    return replica
  }

  const local = (name: DatabaseName) => replicaOf(name)?.localPouchDB
  const remote = (name: DatabaseName) => replicaOf(name)?.remotePouchDB
  const usual = (name: DatabaseName) => (APPCONFIG.bAccessRemoteReports ? remote(name) : local(name))

  async function forReports(name: DatabaseName): Promise<Database | undefined> {
    const replica = replicaOf(name)
    const twin = await replica?.twinAhead()
    if (!twin && replica?.isBehind() && !(await replica.wasEverWhole())) tellIncomplete()
    return twin ?? usual(name)
  }

  /** Some figures take several questions. */
  function tellIncomplete(): void {
    if (!popups.open.some(({ text }) => text === INCOMPLETE_COPY)) popups.tell('Incomplete figures', INCOMPLETE_COPY)
  }

  return {
    getThisLocalPouchDB: usual,
    getThisRemotePouchDB: remote,
    getThisDB: name => (configDataSvc.isOnHostTendrikClient() ? remote(name) : local(name)),
    getThisLocalPouchDBContoller: replicaOf,
    getThisDBForReports: forReports,
    resumeReplication: replicas.resume,
    ...markerCheck(services, replicas),
    ...address,
    ...rememberedServers(services, clients),
    ...terminalName(services, clients),
    ...demoUser(services, replicas),
    ...stateCodes(services, replicas)
  }
}

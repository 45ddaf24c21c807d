/**
 * The open replicas: those of one shop at a time. A new set has the same database names when
 * the shop is the same, so each set is closed to the end before the next one opens.
 */
import type { Services } from '../../../core/services'
import { ACCESS_TYPE, type AccessType, type TendrikServerConfig } from '../../serverRecords'
import type { DatabaseName } from '../storedDocument'
import type { TendrikPouch } from '../tendrikPouchSvcHelper'
import { replicasOf } from './replicaNames'

export interface ReplicaSet {
  readonly isOpen: boolean
  get(name: DatabaseName): TendrikPouch | undefined
  /** Deletes what the device holds of the shop and copies it anew. */
  clear(): Promise<void>
  /** The server is back after a silence. */
  resume(): void
}

/** The messages waiting for approval stay: the marker says nothing about them. */
const KEPT_BY_CLEAR: DatabaseName = 'licencedb'

type Replicas = Map<DatabaseName, TendrikPouch>
type EndReplicas = (old: Replicas) => Promise<unknown>

export function replicaSet(
  services: Services,
  typedCouchUrlOf: (shop: TendrikServerConfig) => Promise<string | undefined>
): ReplicaSet {
  const { APPCONFIG, appEvents, appLifetime, configDataSvc, loggerSvc, tendrikPouchSvcHelper } = services
  let replicas: Replicas = new Map()
  let asked: { shop: TendrikServerConfig; accessType: AccessType } | undefined
  let lastTurn: Promise<unknown> = Promise.resolve()

  /** From here on nobody gets the old replicas; `end` closes them when it is their turn. */
  function replace(next: typeof asked, end: EndReplicas = closeAll): Promise<void> {
    const old = replicas
    replicas = new Map()
    asked = next
    if (old.size > 0) appEvents.emit('pouchSvcClosed')
    const turn = lastTurn.then(async () => {
      await end(old)
      if (next && asked === next) await open(next)
    })
    lastTurn = turn.catch(loggerSvc.error)
    return turn
  }

  async function open(next: NonNullable<typeof asked>): Promise<void> {
    const { shop, accessType } = next
    const typedCouchUrl = await typedCouchUrlOf(shop)
    if (asked !== next) return
    const openAnew = (end?: EndReplicas) => void (asked === next && replace({ ...next }, end))
    const ends = { onClosed: () => openAnew(), onLostHistory: () => openAnew(deleteAll) }
    for (const { name, ...parameters } of replicasOf(shop, accessType, typedCouchUrl)) {
      replicas.set(name, tendrikPouchSvcHelper.tendrikPouch(parameters, ends))
    }
    const { appName, serverSerilaNumber, serverIp } = shop
    APPCONFIG.serverSerialNumber = serverSerilaNumber
    const announcement = accessType === ACCESS_TYPE.ONSITE ? 'pouchSvcInitDone' : 'offSitePouchSvcInitDone'
    appEvents.emit(announcement, { appName, serverSerilaNumber, serverIp })
  }

  // Already when the link begins: nobody may meet one shop's data while calls go to the next.
  appEvents.on('tendrikServerInitDone', () => void replace(undefined))
  appEvents.on('initPouchSvc', shop => {
    shop.serverIp ||= 'localhost'
    void replace({ shop, accessType: configDataSvc.connectionType })
  })
  appLifetime.onStop(() => replace(undefined))

  return {
    get isOpen() {
      return replicas.size > 0
    },
    get: name => replicas.get(name),
    clear: () => replace(asked && { ...asked }, deleteShop),
    resume: () => replicas.forEach(replica => replica.resume())
  }
}

const closeAll: EndReplicas = old => Promise.all([...old.values()].map(replica => replica.closeLocalAndRemoteDBs()))

const deleteAll: EndReplicas = old => Promise.all([...old.values()].map(replica => replica.destroy()))

const deleteShop: EndReplicas = old =>
  Promise.all(
    [...old].map(([name, replica]) => (name === KEPT_BY_CLEAR ? replica.closeLocalAndRemoteDBs() : replica.destroy()))
  )

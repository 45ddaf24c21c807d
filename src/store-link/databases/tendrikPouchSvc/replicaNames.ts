/** Which databases a shop has, what they are called on the device and where their twins are. */
import {
  ACCESS_TYPE,
  type AccessType,
  type CouchParameters,
  type RelayParameters,
  type TendrikServerConfig
} from '../../serverRecords'
import type { DatabaseName } from '../storedDocument'
import type { ReplicaParameters } from '../tendrikPouchSvcHelper'

export interface NamedReplica extends ReplicaParameters {
  name: DatabaseName
}

/** A base URL typed by hand takes the place of the address that the server names. */
export function replicasOf(shop: TendrikServerConfig, accessType: AccessType, typedCouchUrl?: string): NamedReplica[] {
  return databasesOf(shop, accessType).map(name => ({
    name,
    localPouchDBName: `${shop.localCouch.DBPrefix}_${shop.serverSerilaNumber}_${appTypeOf(shop)}_${name}`,
    twin: twinOf(shop, accessType, name, typedCouchUrl),
    // Several tabs of one shop would otherwise leave each other no connection to the server.
    isPolled: name !== 'maindb'
  }))
}

const appTypeOf = (shop: TendrikServerConfig) => shop.appName.toLowerCase()

/** maindb first: it is the biggest, and the first that screens wait for. */
function databasesOf({ localCouch, onlineCouch }: TendrikServerConfig, accessType: AccessType): DatabaseName[] {
  const listed = accessType === ACCESS_TYPE.ONLINE ? (onlineCouch?.DBs ?? []) : Object.keys(localCouch.DBs)
  const read = listed.filter(name => name !== 'hsndb') as DatabaseName[]
  return read.sort((one, other) => Number(other === 'maindb') - Number(one === 'maindb'))
}

function twinOf(
  shop: TendrikServerConfig,
  accessType: AccessType,
  name: DatabaseName,
  typedCouchUrl?: string
): ReplicaParameters['twin'] {
  const { localCouch, onlineCouch, serverIp, serverSerilaNumber } = shop
  if (accessType === ACCESS_TYPE.OFFSITE) return undefined
  if (accessType === ACCESS_TYPE.ONLINE && onlineCouch) {
    const twinName = `${onlineCouch.DBPrefix}_${appTypeOf(shop)}_${name}_${serverSerilaNumber}`
    return {
      couchUrl: `http://${onlineCouch.Host}:${onlineCouch.Port}/${encodeURIComponent(twinName)}`,
      couchInfo: accountOf(onlineCouch)
    }
  }
  const entry = localCouch.DBs[name]
  if (entry.bNoRemoteDB) return undefined
  const appPart = entry.appSpecific ? `${appTypeOf(shop)}_` : ''
  const twinName = name === '_users' ? name : `${localCouch.DBPrefix}_${appPart}${name}`
  return {
    couchUrl: `${typedCouchUrl ?? `http://${serverIp}:${localCouch.Port}`}/${twinName}`,
    couchInfo: accountOf(localCouch)
  }
}

function accountOf({
  UserName,
  Password
}: CouchParameters | RelayParameters): { username: string; password: string } | undefined {
  return UserName ? { username: UserName, password: Password ?? '' } : undefined
}

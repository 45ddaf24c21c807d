/** The servers that somebody has logged in to from this device, for "My Shops" and for views without a server. */
import type { Services } from '../../../core/services'
import type { CouchParameters, RelayParameters, RememberedServer, TendrikServerConfig } from '../../serverRecords'
import type { ClientsDatabase } from './clientsDatabase'
import type { TendrikPouchSvc } from './tendrikPouchSvc'

type ServersBySerialNumber = Record<string, RememberedServer>

const DOCUMENT = 'recentlyConnectedServerInfos'

export function rememberedServers(
  services: Services,
  clients: ClientsDatabase
): Pick<TendrikPouchSvc, 'deleteServerConnectionInfo' | 'isThisTKServerInfoIsStored'> {
  const { appEvents, appState, configDataSvc, loggerSvc, navHandler } = services
  // The login event is handled without a server in it, so the record of the last initPouchSvc is
  // kept here to say which shop the login belongs to.
  let shop: TendrikServerConfig | undefined
  appEvents.on('initPouchSvc', record => void (shop = record))

  async function load(): Promise<void> {
    if (configDataSvc.isOffSiteAccess() || configDataSvc.amIHostedMAPP()) return
    const stored = await clients.get<ServersBySerialNumber>(DOCUMENT)
    if (!stored) return
    // Without the two fields of the database itself, each remaining key is a serial number and can
    // be shown as a server.
    const { _id, _rev, ...servers } = stored
    appState.recentlyConnectedServerInfos = servers
    if (!configDataSvc.doSerach4LocalTendrikServers()) return
    // The list of servers is opened only when no view is there yet, so a view that is already open
    // is not replaced.
    if (!navHandler.getCurrentState()) navHandler.push('app.servers')
    appEvents.emit('checkIfRecentlyConntdSrvrsAreLive')
  }

  // Login facts are taken from appState at the moment of the call, before the first await, so a
  // later change of user does not mix into this record.
  async function remember(server: TendrikServerConfig): Promise<void> {
    const { serverSerilaNumber } = server
    const { restaurant, hideMenuAfterLout, RunLocation, isLoggedIn, loggedInEmployeeId, userEntitlements } = appState
    const { restApis, elementsData } = configDataSvc.getConfigDataToStore4OffSiteApp()
    // The callback may run twice: on a conflict, update reads the document again and calls it
    // anew. The count is therefore taken from the document it is given. A first login stores 0 + 1
    // = 1, the next one 2, even if another window wrote in between.
    await clients.update<ServersBySerialNumber>(DOCUMENT, servers => ({
      ...(servers as ServersBySerialNumber),
      [serverSerilaNumber]: {
        connectionCount: (servers[serverSerilaNumber]?.connectionCount ?? 0) + 1,
        serverInfo: withoutAccounts(server),
        lastConnectedTime: new Date().toISOString(),
        userInfo: { restaurant, hideMenuAfterLout, RunLocation, isLoggedIn, loggedInEmployeeId, userEntitlements },
        coreData: {
          elementsData,
          restApis: restApis && { ...restApis, serverConfig: withoutAccounts(restApis.serverConfig) }
        }
      }
    }))
    // "My Shops" offers it from now on, not only after a restart.
    const stored = await clients.get<ServersBySerialNumber>(DOCUMENT)
    // Only the entry of this server is replaced. It is read back from the database, so it shows
    // what was really stored.
    appState.recentlyConnectedServerInfos = {
      ...appState.recentlyConnectedServerInfos,
      [serverSerilaNumber]: stored![serverSerilaNumber]
    }
    if (!configDataSvc.amIHostedMAPP()) appEvents.emit('savedServerConnectionInfo')
  }

  // Nothing waits for the record to be written, and a failure is only logged, so it cannot hold up
  // the login.
  appEvents.on('employeeLogginSuccess', () => {
    if (shop) remember(shop).catch(loggerSvc.error)
  })
  load().catch(loggerSvc.error)

  return {
    deleteServerConnectionInfo: ({ serverInfo }) =>
      clients.update<ServersBySerialNumber>(DOCUMENT, servers => {
        // Whatever the callback returns becomes the whole document, so leaving one key out deletes
        // that server and keeps the others.
        const { [serverInfo.serverSerilaNumber]: _removed, ...others } = servers as ServersBySerialNumber
        return others
      }),
    isThisTKServerInfoIsStored(server) {
      // Takes a full server record or an object with only a serverId; both values are used as the
      // same key.
      const serialNumber = 'serverSerilaNumber' in server ? server.serverSerilaNumber : server.serverId
      return appState.recentlyConnectedServerInfos?.[serialNumber ?? '']
    }
  }
}

/** What lies on the device for years holds no password to the shop's databases. */
function withoutAccounts(server: TendrikServerConfig): TendrikServerConfig {
  const { localCouch, onlineCouch, ...rest } = server
  return {
    ...rest,
    localCouch: withoutAccount(localCouch),
    ...(onlineCouch && { onlineCouch: withoutAccount(onlineCouch) })
  }
}

/**
 * Credentials can also stand inside dbUrl, so dropping the two fields is not enough.
 * "//name:word@host/tk" becomes "//host/tk". The pattern stops at the next slash, so an @ further
 * back in the path stays.
 */
function withoutAccount<Couch extends CouchParameters | RelayParameters>({
  UserName: _name,
  Password: _password,
  dbUrl,
  ...couch
}: Couch) {
  return { ...couch, ...(dbUrl && { dbUrl: dbUrl.replace(/\/\/[^/]*@/, '//') }) }
}

/** Looks for store servers by asking every address of the networks that this device is in. */
import type { Services } from '../../core/services'
import type { FoundServer, PingAnswer } from '../serverRecords'
import { identityPing, isOurBrand } from './identityPing'

const HOSTS = Array.from({ length: 254 }, (_, index) => index + 1)

/** Ends when each address has answered or taken too long. */
export async function sweepNetworks(services: Services, onFound: (server: FoundServer) => void): Promise<void> {
  const { APPCONFIG, appState } = services
  appState.isSearchingServers = true
  const own = await ownAddresses(services)
  const port = APPCONFIG.PORT[APPCONFIG.appName]
  // A demonstration of several kinds of shop has no port to ask at.
  const networks = new Set(port ? own.map(networkOf) : [])
  const addresses = [...networks].flatMap(network => HOSTS.map(host => `http://${network}.${host}:${port}`))
  await Promise.all(addresses.map(address => askForServer(services, address, onFound)))
  appState.isSearchingServers = false
}

export async function askForServer(
  services: Services,
  serverUrl: string,
  onFound: (server: FoundServer) => void
): Promise<void> {
  try {
    const server = foundServer(services, await identityPing(services, serverUrl))
    if (server) onFound(server)
  } catch (error) {
    services.loggerSvc.error(`No store server at ${serverUrl}: ${String(error)}`)
  }
}

async function ownAddresses({ configDataSvc, phoneDevice, pingServersHelperSvc }: Services): Promise<string[]> {
  if (!configDataSvc.isAppRunOnMobileDevice()) return pingServersHelperSvc.getAllLocalIPS().map(({ ip }) => ip)
  const address = await phoneDevice.ownIpAddress()
  return address ? [address] : []
}

const networkOf = (address: string) => address.split('.').slice(0, 3).join('.')

/** Nothing for whatever else answers there, and for servers of other brands and app types. */
function foundServer(services: Services, answer: PingAnswer): FoundServer | undefined {
  const { name, serverId, appType, serverIp, port, server, hostname, locationName } = answer
  if (!name || !serverId || !serverIp || !port) return undefined
  const { appName } = services.APPCONFIG
  if (appType !== appName || !isOurBrand(services, answer)) return undefined
  return {
    name,
    serverId,
    appName,
    serverIp,
    port,
    tendrikServerUrl: `http://${serverIp}:${port}`,
    locationName,
    server,
    hostName: hostname
  }
}

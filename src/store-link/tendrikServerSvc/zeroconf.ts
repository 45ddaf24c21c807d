/** Store servers announce themselves on the local network; each is asked whether it is the one it claims to be. */
import type { Services } from '../../core/services'
import type { ZeroconfEvent } from '../../platform/phoneNetwork'
import type { FoundServer } from '../serverRecords'
import { identityPing, isOurBrand } from './identityPing'

/**
 * The TXT record's `appType` is the first filter, before any request is sent: a service without a
 * TXT record, or of another app, is dropped.
 */
type Service = ZeroconfEvent['service']

export interface ZeroconfListener {
  found(server: FoundServer): void
  /** By the name under which it had announced itself. */
  gone(name: string): void
}

/** Gives the function that stops watching. */
export function watchZeroconf(services: Services, listener: ZeroconfListener): () => void {
  return services.phoneDevice.browseZeroconf('_http._tcp.', 'local.', async ({ action, service }) => {
    if (service.txtRecord?.appType !== services.APPCONFIG.appName) return
    // A removal is passed on by name without a ping, since a server that has left can hardly
    // confirm it.
    if (action === 'removed') return listener.gone(service.name)
    const server = await identified(services, service)
    if (server) listener.found(server)
  })
}

/**
 * Pings the announced addresses all at once and gives the first that proves to be the announced
 * server, or undefined when none does.
 */
async function identified(
  services: Services,
  { name, port, ipv4Addresses, txtRecord = {} }: Service
): Promise<FoundServer | undefined> {
  const { serverId, serverIp, locationName } = txtRecord
  // A missing name can also arrive as the text 'undefined', which would otherwise pass as a real
  // location.
  if (!serverId || !locationName || locationName === 'undefined') return undefined
  // `serverIp` counts only when the service lists no addresses; without either the list is empty.
  const addresses = ipv4Addresses.length > 0 ? ipv4Addresses : [serverIp].filter(address => address !== undefined)

  const found = addresses.map(async (address): Promise<FoundServer> => {
    const tendrikServerUrl = `http://${address}:${port}`
    const answer = await identityPing(services, tendrikServerUrl)
    // Throwing takes this address out of the race below, so a foreign server that replies quickly
    // cannot win it.
    if (answer.serverId !== serverId || !isOurBrand(services, answer))
      throw new Error(`${tendrikServerUrl} is another server`)
    return {
      name,
      serverId,
      appName: services.APPCONFIG.appName,
      serverIp: address,
      port,
      tendrikServerUrl,
      locationName
    }
  })
  // `Promise.any` rejects when all addresses fail and also for an empty list; both become
  // undefined.
  return Promise.any(found).catch(() => undefined)
}

/** Tells the phones on the shop's network that the server is there, by zeroconf. */
import { Bonjour, type ServiceConfig } from 'bonjour-service'
import { isEveryAddress, isLoopback } from './ownAddresses'
import type { StoreServer } from './storeServer'

export interface Announcer {
  publish(record: ServiceConfig): { on(event: 'error', listener: (error: Error) => void): unknown }
  unpublishAll(done: () => void): void
  destroy(): void
}

type Announced = Pick<StoreServer, 'appType' | 'locationName' | 'port' | 'serverId'>

/** Phones still find the shop by asking each address. */
const warn = (error: Error) => console.warn(`The shop can't announce itself: ${error.message}`)

/** A server that listens on this machine only says nothing. Gives the function that takes the announcement back. */
export function announce(
  { appType, locationName, port, serverId }: Announced,
  host: string | undefined,
  openAnnouncer = (): Announcer => new Bonjour({}, warn)
): () => Promise<void> {
  if (!host || isLoopback(host)) return async () => {}
  const announcer = openAnnouncer()
  announcer
    .publish({
      name: serviceName(locationName, serverId),
      type: 'http',
      port,
      txt: { appType, locationName, serverId, ...(!isEveryAddress(host) && { serverIp: host }) }
    })
    .on('error', warn)
  return async () => {
    await new Promise<void>(done => announcer.unpublishAll(done))
    announcer.destroy()
  }
}

const LONGEST_NAME_BYTES = 63

/** No two servers of a network may have the same name, and several may have the same shop's. */
function serviceName(locationName: string, serverId: string): string {
  const end = ` ${serverId.slice(0, 8)}`
  const { read } = new TextEncoder().encodeInto(locationName, new Uint8Array(LONGEST_NAME_BYTES - end.length))
  return locationName.slice(0, read) + end
}

import type { Socket } from 'node:net'
import { hostname } from 'node:os'
import { nameOfShop, type Shop } from '../shop'

/** How clients recognise the server. It reports the address and port that it was reached at: they use these from then on. */
export async function identityPing(shop: Shop, socket: Socket) {
  const { serverId, appType, brand } = shop
  const locationName = await nameOfShop(shop)
  return {
    name: locationName,
    serverId,
    appType,
    brand,
    port: socket.localPort,
    serverIp: socket.localAddress?.replace('::ffff:', ''),
    server: `${brand} store server`,
    hostname: hostname(),
    locationName
  }
}

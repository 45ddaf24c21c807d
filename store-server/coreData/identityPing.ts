import type { Socket } from 'node:net'
import { hostname } from 'node:os'
import type { Shop } from '../shop'

/** How clients recognise the server. It reports the address and port that it was reached at: they use these from then on. */
export function identityPing({ locationName, serverId, appType, brand }: Shop, socket: Socket) {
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

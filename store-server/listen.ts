import type { Server as HttpServer } from 'node:http'
import { createServer, type AddressInfo, type Server } from 'node:net'

/** Clients take addresses on ports 3000 to 3999 for a store server's. The upper ones are left out: browsers block some. */
const FIRST_FREE_PORT = 3100
const FREE_PORTS = 500

/** In turn, since clients still hold connections to a port that has just closed. Each process begins elsewhere. */
let turn = Math.floor(Math.random() * FREE_PORTS)

/**
 * A test may switch its server off, count on silence, and start it at the same port again. So a process keeps
 * the ports that it took last from all other processes, by listening on a twin of each.
 */
const TWIN_DISTANCE = 10_000
const KEPT_PORTS = 8
const twins: Server[] = []

/** Gives the port; 0 takes a free one. */
export function listen(server: Server, host: string, port = 0): Promise<number> {
  return new Promise((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, host, () => {
      server.off('error', reject)
      resolve((server.address() as AddressInfo).port)
    })
  })
}

export async function listenOnStorePort(server: Server, host: string, port = 0): Promise<number> {
  if (port) return listen(server, host, port)
  const next = FIRST_FREE_PORT + (turn++ % FREE_PORTS)
  const twin = createServer().unref()
  try {
    await listen(twin, '127.0.0.1', next + TWIN_DISTANCE)
    await listen(server, host, next)
    if (twins.push(twin) > KEPT_PORTS) twins.shift()!.close()
    return next
  } catch (error) {
    twin.close()
    if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
    return listenOnStorePort(server, host)
  }
}

/** Live change feeds never end by themselves. */
export function stop(server: HttpServer): Promise<void> {
  return new Promise(resolve => {
    server.close(() => resolve())
    server.closeAllConnections()
  })
}

import type { Server } from 'node:http'
import type { AddressInfo } from 'node:net'

/** Clients treat only addresses on ports 3000 to 3999 as a store server's. The upper ones are left out: browsers block some. */
const FIRST_FREE_PORT = 3100
const FREE_PORTS = 500

/** In turn, since clients still hold connections to a port that has just closed. Each process begins elsewhere. */
let turn = Math.floor(Math.random() * FREE_PORTS)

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
  try {
    return await listen(server, host, FIRST_FREE_PORT + (turn++ % FREE_PORTS))
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
    return listenOnStorePort(server, host)
  }
}

/** Live change feeds never end by themselves. */
export function stop(server: Server): Promise<void> {
  return new Promise(resolve => {
    server.close(() => resolve())
    server.closeAllConnections()
  })
}

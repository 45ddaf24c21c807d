/** Serves the built pages to this machine, so that the till opens while the store server is away. */
import { once } from 'node:events'
import type { AddressInfo } from 'node:net'
import express from 'express'

export interface PageServer {
  origin: string
  close(): Promise<void>
}

/** Empty: the window opens on it, and gets the client once its members are ready. */
export const BLANK_PAGE = '/starting'
const FOCUS_CALL = '/focus'

export async function servePages(folder: string, port: number, onSecondStart: () => void): Promise<PageServer> {
  const app = express()
  app.disable('x-powered-by')
  app.get(BLANK_PAGE, (_request, response) => void response.type('html').send('<title>Shop</title>'))
  app.post(FOCUS_CALL, (request, response) => {
    // Pages name their origin, programs don't.
    if (request.get('origin')) return void response.sendStatus(403)
    onSecondStart()
    response.sendStatus(204)
  })
  app.use(['/app', '/'], express.static(folder, { index: false }))

  const server = app.listen(port, '127.0.0.1')
  await once(server, 'listening')
  return {
    origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close: () =>
      new Promise(resolve => {
        server.close(() => resolve())
        server.closeAllConnections()
      })
  }
}

/** False when no shell runs on that port. */
export function focusRunningShell(port: number): Promise<boolean> {
  return fetch(`http://127.0.0.1:${port}${FOCUS_CALL}`, { method: 'POST', signal: AbortSignal.timeout(2000) }).then(
    ({ status }) => status === 204,
    () => false
  )
}

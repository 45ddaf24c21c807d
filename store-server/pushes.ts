import type { Server as HttpServer } from 'node:http'
import { Server, type Socket } from 'socket.io'
import { isOwnRequest } from './ownOrigins'

export type Push = (message: string, payload: unknown) => void

export interface Pushes {
  attach(server: HttpServer): void
  push: Push
  close(): Promise<void>
}

/** Print jobs carry customers' data, and the link has no login: only the server's own machine gets them. */
const isPrintJob = (message: string) => message.startsWith('print')

const isOwnMachine = (socket: Socket) => /^(::1|(::ffff:)?127\.)/.test(socket.handshake.address)

export function createPushes(): Pushes {
  const io = new Server({
    cors: { origin: true, credentials: true },
    // Browsers open a WebSocket whatever the CORS headers say.
    allowRequest: (request, answer) => answer(null, isOwnRequest(request.headers)),
    serveClient: false
  })
  return {
    attach: server => void io.attach(server),
    push(message, payload) {
      for (const socket of io.sockets.sockets.values()) {
        if (!isPrintJob(message) || isOwnMachine(socket)) socket.emit(message, payload)
      }
    },
    close: () => io.close()
  }
}

import { io, type Socket } from 'socket.io-client'
import type { Services } from '../core/services'

export type { Socket }

export interface SocketClient {
  /** A link of its own to the address; it reconnects by itself after a loss. */
  connect(url: string): Socket
}

export function socketClient(_services: Services): SocketClient {
  return { connect: url => io(url, { forceNew: true }) }
}

/** The Socket.IO links on which the servers push notices. The client only listens. */
import type { Services } from '../../app/services'
import type { Socket } from '../../platform/socketClient'

export interface TendrikSocktServr {
  /** To the store server of the newest link; another socket for each link. */
  readonly socketServer: Socket | undefined
  /** To the terminal's own local server, in terminal builds. */
  readonly terminalSocketServer: Socket | undefined
  connect2TerminalSocketServer(): Promise<void>
  /** Whether the terminal server updates the terminal itself. */
  isTerminalUpdateEnabled(): boolean
}

export function tendrikSocktServr(_services: Services): TendrikSocktServr {
  throw new Error('tendrikSocktServr is being written')
}

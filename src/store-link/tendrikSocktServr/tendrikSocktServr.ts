/** The Socket.IO links on which the servers push notices. The client only listens. */
import type { Services } from '../../core/services'
import type { Socket } from '../../platform/socketClient'

export interface TendrikSocktServr {
  /** To the store server of the newest link; another socket for each link. */
  readonly socketServer: Socket | undefined
  /** To the terminal's own local server, in terminal builds. */
  readonly terminalSocketServer: Socket | undefined
  /** For the link to a store server, which alone knows when it begins and ends. */
  openStoreSocket(serverUrl: string): void
  closeStoreSocket(): void
  /** Once it is open, further calls do nothing. */
  connect2TerminalSocketServer(): Promise<void>
  /** Whether the terminal server updates the terminal itself. */
  isTerminalUpdateEnabled(): boolean
}

type Announcement = 'tendrikSocktServr_Connctd' | 'terminalTendrikSocktServr_Connctd'

export function tendrikSocktServr(services: Services): TendrikSocktServr {
  const { APPCONFIG, appEvents, appLifetime, appState, loggerSvc, socketClient } = services
  let storeSocket: Socket | undefined
  let terminalSocket: Socket | undefined
  let terminalOpening: Promise<void> | undefined
  let hasSelfUpdate = false

  const hasPushes = () => APPCONFIG.appName !== 'cloud'

  function connect(url: string, announcement: Announcement): Socket {
    const socket = socketClient.connect(url)
    socket.on('connect', () => appEvents.emit(announcement))
    return socket
  }

  async function openTerminalSocket(terminalServer: string): Promise<void> {
    try {
      const { data } = await services.httpClient.get<{ bSelfUpdate: boolean }>(
        `${terminalServer}/tendrikUpdate/isSelfUpdateEnabled`
      )
      hasSelfUpdate = data.bSelfUpdate
      terminalSocket = connect(terminalServer, 'terminalTendrikSocktServr_Connctd')
    } catch (error) {
      loggerSvc.error(`The terminal server does not answer: ${String(error)}`)
      terminalOpening = undefined
    }
  }

  const service: TendrikSocktServr = {
    get socketServer() {
      return storeSocket
    },
    get terminalSocketServer() {
      return terminalSocket
    },
    openStoreSocket(serverUrl) {
      if (!hasPushes()) return
      service.closeStoreSocket()
      storeSocket = connect(serverUrl, 'tendrikSocktServr_Connctd')
      // Known here before a call fails for it, and when nobody calls.
      storeSocket.on('connect', () => void (appState.isTendrikServerAvailable = true))
      storeSocket.on('disconnect', () => void (appState.isTendrikServerAvailable = false))
      void service.connect2TerminalSocketServer()
    },
    closeStoreSocket() {
      storeSocket?.close()
      storeSocket = undefined
    },
    async connect2TerminalSocketServer() {
      const { isTerminal, terminalServer } = APPCONFIG
      if (hasPushes() && isTerminal && terminalServer) await (terminalOpening ??= openTerminalSocket(terminalServer))
    },
    isTerminalUpdateEnabled: () => hasSelfUpdate
  }

  appLifetime.onStop(() => {
    service.closeStoreSocket()
    terminalSocket?.close()
  })
  return service
}

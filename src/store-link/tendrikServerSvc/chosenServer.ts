/** The choice of a store server: completed from the last one, checked, and announced as a new link. */
import type { AppType } from '../../core/buildConfig'
import type { Services } from '../../core/services'
import type { ServerChoice, TendrikServerDetails } from '../serverRecords'

export interface ChosenServer {
  /** Takes the user's choice. */
  choose(choice: ServerChoice): void
  /** Announces the server, when this kind of client can reach it. */
  announce(choice: ServerChoice): void
  /** Demonstration builds: another app type of the same server. */
  pickApp(appName: AppType): void
}

export function chosenServer(services: Services): ChosenServer {
  const { APPCONFIG, appEvents, appState, configDataSvc, loggerSvc } = services
  const { appName, server: serverIp, PORT } = APPCONFIG
  let chosen: Omit<TendrikServerDetails, 'tendrikServerUrl'> = { appName, serverIp, port: PORT[appName] }

  const service: ChosenServer = {
    choose(choice) {
      if (configDataSvc.isValidAppType(choice.appName)) return service.announce(choice)
      if (choice.serverIp && choice.serverIp !== chosen.serverIp) {
        chosen = { ...chosen, serverIp: choice.serverIp, appName: APPCONFIG.appName }
      }
      configDataSvc.switch2Home()
    },

    announce({ serverIp, appName, port }) {
      chosen = { ...chosen, ...withValue({ serverIp, appName, port }) }
      const tendrikServerUrl = `http://${chosen.serverIp}:${chosen.port}${APPCONFIG.baseServerPath}`
      if (canReach(services, chosen) || APPCONFIG.EnableOffSiteAccess) {
        appEvents.emit('tendrikServerInitDone', { ...chosen, tendrikServerUrl })
      } else {
        loggerSvc.error(`This client can't work with the server ${tendrikServerUrl} ("${chosen.appName}")`)
      }
    },

    pickApp(appName) {
      if (appName !== chosen.appName) service.announce({ appName, port: APPCONFIG.PORT[appName] })
      else if (appState.serverLinkStep === 'ready') appEvents.emit('onAppSelectDone')
      else if (appState.serverLinkStep !== 'connecting') service.announce({})
    }
  }
  return service
}

function withValue<Fields extends object>(fields: Fields): Partial<Fields> {
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value)) as Partial<Fields>
}

/** A phone is never the server's own machine; a desktop client without terminal always is. */
function canReach({ APPCONFIG, configDataSvc }: Services, { appName, serverIp }: ServerChoice): boolean {
  const isTerminal = configDataSvc.isTerminalTendrik()
  if (!configDataSvc.isValidAppType(appName)) return false
  if (configDataSvc.isAppRunOnMobileDevice()) return isIPv4Address(serverIp)
  if (configDataSvc.isAppRunOnNW()) return serverIp === 'localhost' || (isTerminal && isIPv4Address(serverIp))
  if (configDataSvc.isAppDevRun()) return serverIp === APPCONFIG.server || (isTerminal && isIPv4Address(serverIp))
  return APPCONFIG.appRunLocation === 'cloud'
}

/** Without leading zeros, which some programs read as octal. */
export function isIPv4Address(address = ''): boolean {
  const parts = address.split('.')
  const isByte = (part: string) => /^(0|[1-9]\d{0,2})$/.test(part) && Number(part) <= 255
  return parts.length === 4 && parts.every(isByte) && parts[0] !== '0'
}

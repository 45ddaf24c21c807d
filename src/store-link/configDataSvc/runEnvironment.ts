/** What kind of client this is. Every answer is worked out anew: the build record changes at run time. */
import { APP_TYPES, type AppType } from '../../core/buildConfig'
import type { Services } from '../../core/services'

export interface RunEnvironment {
  isDemoApp(): boolean
  isAppDevRun(): boolean
  /** In the desktop shell. */
  isAppRunOnNW(): boolean
  isElectron(): boolean
  isAppRunOnMobileDevice(): boolean
  isAppRunOnCloud(): boolean
  isTerminalTendrik(): boolean
  isLocalServer(): boolean
  /** A terminal that says it has no server of its own; saying nothing does not count. */
  isTerminalAppNew(): boolean
  /** @unused Callers ask `isTerminalTendrik`. */
  isTerminalAPP(): boolean
  /** On the store server's own machine. */
  isOnHostTendrikClient(): boolean
  /** @unused */
  isNonHostTendrikClient(): boolean
  doSerach4LocalTendrikServers(): boolean
  isValidAppType(appName: string | undefined): appName is AppType
  /** The store server itself served this page. */
  amIHostedMAPP(): boolean
}

export function runEnvironment({ APPCONFIG, desktopShell }: Services): RunEnvironment {
  const is: RunEnvironment = {
    isDemoApp: () => ['combo', 'cloud'].includes(APPCONFIG.appName) || APPCONFIG.appRunLocation === 'cloud',
    isAppDevRun: () => APPCONFIG.runEnvironment === 'development',
    isAppRunOnNW: () => ['nodeWebKit', 'electron'].includes(APPCONFIG.runEnvironment),
    isElectron: () => desktopShell.isPresent || userAgent().includes(' electron/') || hasElectronProcess(),
    isAppRunOnMobileDevice: () => APPCONFIG.runEnvironment === 'mobileDevice',
    isAppRunOnCloud: () => APPCONFIG.runEnvironment === 'cloud' || APPCONFIG.appName === 'cloud',
    isTerminalTendrik: () => APPCONFIG.isTerminal === true,
    isLocalServer: () => APPCONFIG.bLocalServer === true,
    isTerminalAppNew: () => APPCONFIG.bLocalServer === false,
    isTerminalAPP: () => is.isTerminalTendrik() && !is.isOnHostTendrikClient() && !is.isAppRunOnMobileDevice(),
    isOnHostTendrikClient: () => (is.isTerminalTendrik() ? is.isLocalServer() : !is.isAppRunOnMobileDevice()),
    isNonHostTendrikClient: () => (is.isTerminalTendrik() && !is.isLocalServer()) || is.isAppRunOnMobileDevice(),
    doSerach4LocalTendrikServers: () =>
      (is.isTerminalTendrik() || is.isAppRunOnMobileDevice()) && !is.isAppRunOnCloud() && !is.isLocalServer(),
    isValidAppType: (appName): appName is AppType => APP_TYPES.some(type => type === appName),
    amIHostedMAPP: () => globalThis.location?.href.includes('mobileApp') ?? false
  }
  return is
}

const userAgent = () => globalThis.navigator?.userAgent?.toLowerCase() ?? ''

const hasElectronProcess = () => Boolean((globalThis.process?.versions as Record<string, string> | undefined)?.electron)

/**
 * What the desktop shell gives the client beyond a browser page. In a browser or on a phone
 * there is none: `isPresent` is false and the rest does nothing.
 */
import type { Services } from '../core/services'
import type { LogLevel } from './logLevels'

export interface NetworkAddress {
  interfaceName: string
  address: string
  mac: string
  family: string
  internal: boolean
}

export interface RotatingLogger {
  log(level: LogLevel, text: string): void
}

/** Files grow to 1 MB, then the older lines move into numbered ones, 25 at most. */
export interface RotatingLogSettings {
  /** Beside the running program. */
  folder: string
  infoFile: string
  /** Errors only; the shell's own uncaught exceptions too, which must not end it. */
  exceptionFile: string
  /** Of the info file; 'error' when absent. */
  infoLevel?: string
}

export interface DesktopShell {
  readonly isPresent: boolean
  networkAddresses(): NetworkAddress[]
  createLogger(settings: RotatingLogSettings): RotatingLogger
  /** Writes a file in one piece, making its folder when missing. A relative path begins at the client's pages. */
  writeFile(path: string, text: string): Promise<void>
  /** The window stays open on a close request until destroyWindow(). */
  onCloseRequest(listener: () => void): void
  destroyWindow(): void
  focusWindow(): void
  quit(): void
  showFileInFolder(path: string): Promise<void>
}

declare global {
  /** Put there by the shell before the page loads. */
  var desktopShell: DesktopShell | undefined
}

const absent: DesktopShell = {
  isPresent: false,
  networkAddresses: () => [],
  createLogger: () => ({ log: () => {} }),
  writeFile: async () => {},
  onCloseRequest: () => {},
  destroyWindow: () => {},
  focusWindow: () => {},
  quit: () => {},
  showFileInFolder: async () => {}
}

export function desktopShell(_services: Services): DesktopShell {
  return globalThis.desktopShell ?? absent
}

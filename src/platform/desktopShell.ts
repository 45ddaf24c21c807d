/**
 * What the desktop shell gives the client beyond a browser page. In a browser or on a phone
 * there is none: `isPresent` is false and the rest does nothing.
 */
import type { Services } from '../app/services'

export interface NetworkAddress {
  interfaceName: string
  address: string
  mac: string
  family: string
  internal: boolean
}

export interface RotatingLogger {
  log(level: 'error' | 'warn' | 'info' | 'verbose' | 'debug' | 'silly', message: unknown): void
}

export interface DesktopShell {
  readonly isPresent: boolean
  networkAddresses(): NetworkAddress[]
  createLogger(settings: { folder: string; infoLevel?: string }): RotatingLogger
  /** Writes a file in one piece, making its folder when missing. */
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

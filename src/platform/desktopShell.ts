/**
 * What the desktop shell (desktop/) gives the client beyond a browser page. In a browser or on a
 * phone there is none: `isPresent` is false, the window's members do nothing, and the others reject.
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
  /** In the shell's data folder. */
  folder: string
  infoFile: string
  /** Errors only; the shell's own uncaught exceptions too, which must not end it. */
  exceptionFile: string
  /** The lowest level that goes into the info file. Absent: 'error'. */
  infoLevel?: string
}

/** A relative path begins at the shell's data folder; whatever lies outside that folder is refused. */
export interface DesktopFiles {
  readFile(path: string): Promise<Uint8Array>
  readTextFile(path: string): Promise<string>
  /**
   * Writes the whole file at once, and makes its folder when that is missing. A private file is for the system's user
   * alone.
   */
  writeFile(path: string, content: string | Uint8Array, options?: { isPrivate?: boolean }): Promise<void>
  /** Also finds folders. */
  fileExists(path: string): Promise<boolean>
  copyFile(from: string, to: string, options?: { isPrivate?: boolean }): Promise<void>
  renameFile(from: string, to: string): Promise<void>
  deleteFile(path: string): Promise<void>
  /** Also makes the folders above it. It is no error when the folder exists already. */
  makeFolder(path: string): Promise<void>
  /** The names of its entries, sorted. */
  listFolder(path: string): Promise<string[]>
}

/** Pixels. */
export interface PageWindowSize {
  show: boolean
  width: number
  height: number
}

export interface PrintOptions {
  /** Empty: the default printer. */
  deviceName: string
  landscape?: boolean
  /** 0: the printer's margins, 1: none. */
  marginsType?: 0 | 1
}

export interface PageWindow {
  /** Silently and without backgrounds. Done when the system has taken the job. */
  print(options: PrintOptions): Promise<void>
  close(): Promise<void>
}

export interface Mailbox {
  user: string
  password: string
}

export interface Mail {
  from: { name: string; address: string }
  /** Addresses separated by commas. */
  to: string
  subject: string
  text: string
  html: string
  /** Files of the data folder. */
  attachments: { filename: string; path: string; contentType: string }[]
}

export interface DesktopShell extends DesktopFiles {
  readonly isPresent: boolean
  /** Of the store server on this machine, in place of the build's. */
  readonly storePort?: number
  networkAddresses(): NetworkAddress[]
  createLogger(settings: RotatingLogSettings): RotatingLogger

  /** The window stays open on a close request until destroyWindow(). */
  onCloseRequest(listener: () => void): void
  destroyWindow(): void
  focusWindow(): void
  quit(): void

  showFileInFolder(path: string): Promise<void>
  /** An http or https address, or a file of the data folder. */
  openWithDefaultProgram(addressOrPath: string): Promise<void>

  listPrinters(): Promise<string[]>
  /**
   * One of the client's print pages, by its relative address. Gives the window once the page is drawn,
   * for the paper of this printer or of the default one.
   */
  openPage(address: string, size: PageWindowSize, deviceName?: string): Promise<PageWindow>
  /** A4 landscape, without running scripts. Gives the path of the file, which the caller deletes. */
  renderPdf(markup: string, fileName: string): Promise<string>
  sendMail(mailbox: Mailbox, mail: Mail): Promise<void>
}

declare global {
  /** Put there by the shell before the page loads. */
  var desktopShell: DesktopShell | undefined
}

const refuse = () => Promise.reject(new Error('This needs the desktop program.'))

const absent: DesktopShell = {
  isPresent: false,
  networkAddresses: () => [],
  createLogger: () => ({ log: () => {} }),
  onCloseRequest: () => {},
  destroyWindow: () => {},
  focusWindow: () => {},
  quit: () => {},
  showFileInFolder: async () => {},
  openWithDefaultProgram: refuse,
  readFile: refuse,
  readTextFile: refuse,
  writeFile: refuse,
  fileExists: refuse,
  copyFile: refuse,
  renameFile: refuse,
  deleteFile: refuse,
  makeFolder: refuse,
  listFolder: refuse,
  listPrinters: refuse,
  openPage: refuse,
  renderPdf: refuse,
  sendMail: refuse
}

export function desktopShell(_services: Services): DesktopShell {
  return globalThis.desktopShell ?? absent
}

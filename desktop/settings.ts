/** What may differ from one installation to the next. */
import { homedir, networkInterfaces } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { NetworkAddress } from '../src/platform/desktopShell'
import { findBrowser } from './findBrowser'
import type { MailService } from './mail'

export interface ShellSettings {
  /** The client's page among the built ones. */
  page: string
  pagesFolder: string
  /** Always the same: the browser keeps the shop's data under the page's address. 0 takes a free one. */
  port: number
  storePort: number
  /** Holds the browser's profile, and beside it the data folder. */
  home: string
  browser: string
  mail: MailService
  /** The addresses of this machine. A terminal looks for a shop at every address of their networks. */
  networkAddresses(): NetworkAddress[]
  /** Without a window on the screen. */
  isHeadless?: boolean
}

const EDITIONS = {
  retail: { page: 'desktop.html', port: 4080, storePort: 3000 },
  restaurant: { page: 'desktopRestaurant.html', port: 4081, storePort: 3001 },
  terminal: { page: 'terminal.html', port: 4082, storePort: 3000 }
}

export type Edition = keyof typeof EDITIONS

export function editionNamed(name = 'retail'): Edition {
  if (Object.hasOwn(EDITIONS, name)) return name as Edition
  throw new Error(`There is no "${name}". Choose one of: ${Object.keys(EDITIONS).join(', ')}.`)
}

export function shellSettings(edition: Edition, env = process.env): ShellSettings {
  const { page, port, storePort } = EDITIONS[edition]
  return {
    page,
    pagesFolder: env.CLIENT_PAGES ?? fileURLToPath(new URL('../dist', import.meta.url)),
    port: Number(env.SHELL_PORT ?? port),
    storePort: Number(env.PORT ?? storePort),
    home: env.SHELL_HOME ?? join(userDataFolder(env), 'shop-client', edition),
    browser: findBrowser(env),
    mail: { host: env.MAIL_HOST ?? 'smtp.gmail.com', port: Number(env.MAIL_PORT ?? 465) },
    networkAddresses
  }
}

function networkAddresses(): NetworkAddress[] {
  return Object.entries(networkInterfaces()).flatMap(([interfaceName, addresses = []]) =>
    addresses.map(({ address, family, internal, mac }) => ({ interfaceName, address, family, internal, mac }))
  )
}

function userDataFolder(env: NodeJS.ProcessEnv): string {
  if (process.platform === 'win32') return env.LOCALAPPDATA ?? join(homedir(), 'AppData', 'Local')
  if (process.platform === 'darwin') return join(homedir(), 'Library', 'Application Support')
  return env.XDG_DATA_HOME ?? join(homedir(), '.local', 'share')
}

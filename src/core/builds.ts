/** The builds of the client. All share one compile: each is a page, "<name>.html", that names its record. */
import { reactive } from 'vue'
import type { BuildConfig } from './buildConfig.ts'

/** From `.env`, when the client is compiled; programs that only read this table have none. */
const settings = import.meta.env ?? {}

/** The retail client on phones and in the browser. */
const retail: BuildConfig = {
  EnableOffSiteAccess: true,
  baseServerPath: '',
  server: 'localhost',
  PORT: { retail: 3000, restaurant: 3001, lodging: 3002, petrolbunk: 3003, crm: 3006, connect: 3007 },
  appName: 'retail',
  appRunLocation: 'mobileDevice',
  versionNumber: '1.1.1-351',
  bMarketing: true,
  runEnvironment: 'mobileDevice',
  clientType: 'MobileApp',
  port: 4080,
  appVersion: 'development',
  transLimit: 1000,
  cleanupCounterValue: 1000,
  brand: 'Wendamo',
  supportNos: {
    technical: ['+1 202 555 0101', '+1 202 555 0102', '+1 202 555 0103'],
    training: ['+1 202 555 0111', '+1 202 555 0112'],
    others: ['+1 202 555 0121']
  },
  supportEmail: 'support@quorvane.example',
  mailSenderRoot: 'http://localhost:4080/tendrikRestSvc_retail/',
  // Without a password there is no such database: notes stay on the device.
  ...(settings.VITE_NOTES_PASSWORD && {
    notesCouch: {
      url: settings.VITE_NOTES_URL || 'http://localhost:5984',
      userName: settings.VITE_NOTES_USER || 'couchadmin',
      password: settings.VITE_NOTES_PASSWORD
    }
  })
}

/** The till in the desktop shell, on the store server's own machine. */
const desktop: BuildConfig = {
  ...retail,
  appRunLocation: 'terminal',
  runEnvironment: 'electron',
  clientType: 'DeskTopApp'
}

/** A further counter: the desktop shell on a machine without a store server, which it looks for on the network. */
const terminal: BuildConfig = {
  ...desktop,
  isTerminal: true,
  isTerminalApp: true,
  bLocalServer: false,
  terminalServer: 'http://localhost:4090'
}

const demoHost = settings.VITE_CLOUD_DEMO_HOST ?? 'localhost'
const demoLogin = { userName: settings.VITE_DEMO_USER ?? '', password: settings.VITE_DEMO_PASSWORD ?? '' }

/** The demonstration that a visitor opens in a browser: one shop, whose login is filled in. */
const cloud: BuildConfig = {
  ...retail,
  appRunLocation: 'cloud',
  runEnvironment: 'cloud',
  clientType: 'Cloud',
  server: demoHost,
  cloudDemoHost: demoHost,
  demoLogin
}

const builds = {
  retail,
  restaurant: { ...retail, appName: 'restaurant' },
  lodging: { ...retail, appName: 'lodging' },
  petrolbunk: { ...retail, appName: 'petrolbunk' },
  crm: { ...retail, appName: 'crm' },
  connect: { ...retail, appName: 'connect' },
  combo: { ...retail, appName: 'combo', demoLogin },
  cloud,
  desktop,
  desktopRestaurant: { ...desktop, appName: 'restaurant' },
  terminal
} satisfies Record<string, BuildConfig>

export type BuildName = keyof typeof builds

export const BUILD_NAMES = Object.keys(builds) as BuildName[]

/** A record of its own for each client, as it changes at run time. */
export function buildNamed(name: BuildName): BuildConfig {
  return reactive(structuredClone(builds[name]))
}

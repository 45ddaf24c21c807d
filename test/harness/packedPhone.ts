/**
 * The client as a packed phone app: its pages come from no store server, and the plugins' native
 * halves are replaced, while their JavaScript halves are the real ones. Nothing leaves loopback.
 *
 *   const phone = await packedPhone(shop)
 *   await phone.hears('resolved', server)
 */
import type { Page } from 'playwright-core'
import { onTestFinished } from 'vitest'
import { servePages } from '../../desktop/pageServer'
import { BUILT_CLIENT } from '../../store-server/clientPages'
import type { StoreServer } from '../../store-server/storeServer'
import { openDevicePage, PHONE } from './browserShop'
import { launchChromium } from './chromium'
import { waitUntil } from './patience'
import { roadDevice, type RoadDevice } from './roadDevice'

export interface PackedPhone extends RoadDevice {
  /** Closes the app and opens it again. */
  restart(): Promise<void>
  /** What zeroconf tells of the server. Only "resolved" brings its address and texts. */
  hears(action: 'added' | 'resolved' | 'removed', server: StoreServer): Promise<void>
  /** What the phone keeps encrypted. */
  keychain: Map<string, string>
  printJobs: number
}

type NativeCall = (options: Record<string, string>) => unknown

declare global {
  var callNative: (name: string, options: unknown) => Promise<unknown>
  var zeroconfListener: ((result?: unknown) => void) | undefined
}

/** `shop` is the one that the phone signs in to. With `isInWifi` it searches loopback at that shop's port. */
export async function packedPhone(shop: { server: StoreServer }, { isInWifi = false } = {}): Promise<PackedPhone> {
  const [pages, browser] = await Promise.all([servePages(BUILT_CLIENT, 0, () => {}), launchChromium()])
  onTestFinished(async () => void (await Promise.all([browser.close(), pages.close()])))
  const page = await openDevicePage(browser, PHONE)

  const phone: PackedPhone = {
    ...roadDevice(page, shop),
    keychain: new Map(),
    printJobs: 0,
    async restart() {
      await page.goto('about:blank')
      await page.goto(`${pages.origin}/retail.html`)
    },
    hears: (action, server) => tellZeroconf(page, action, server)
  }

  const nativeHalves: Record<string, NativeCall> = {
    async 'CapacitorWifi.getIpAddress'() {
      if (!isInWifi) throw new Error('No IP address found')
      const services = await phone.services()
      await services.evaluate(({ APPCONFIG }, port) => void (APPCONFIG.PORT.retail = port), shop.server.port)
      return { ipAddress: '127.0.0.37' }
    },
    'SecureStorage.internalGetItem': ({ prefixedKey }) => ({ data: phone.keychain.get(prefixedKey) ?? null }),
    'SecureStorage.internalSetItem': ({ prefixedKey, data }) => void phone.keychain.set(prefixedKey, data),
    'Printer.printWebView': () => void phone.printJobs++,
    'ZeroConf.unwatch': () => {}
  }
  await page.exposeFunction('callNative', (name: string, options: Record<string, string>) =>
    nativeHalves[name](options)
  )
  await page.addInitScript(installBridge, Object.keys(nativeHalves))
  await phone.restart()
  return phone
}

async function tellZeroconf(page: Page, action: string, server: StoreServer): Promise<void> {
  const { appType, locationName, port, serverId } = server
  const details = { port, ipv4Addresses: ['127.0.0.1'], txtRecord: { appType, locationName, serverId } }
  const service = { name: serverId, port: 0, ipv4Addresses: [], ...(action === 'resolved' && details) }
  await waitUntil('the phone listens to zeroconf', () => page.evaluate(() => Boolean(globalThis.zeroconfListener)))
  await page.evaluate(result => zeroconfListener!(result), { action, service })
}

/** What Capacitor's frame puts into the page. Plugins that it does not list fall back on their browser versions. */
function installBridge(names: string[]): void {
  const methodsOf: Record<string, { name: string; rtype: string }[]> = {
    ZeroConf: [{ name: 'watch', rtype: 'callback' }]
  }
  for (const [plugin, name] of names.map(both => both.split('.')))
    (methodsOf[plugin] ??= []).push({ name, rtype: 'promise' })
  // That of zeroconf, which a real phone never loads, rejects as soon as it is loaded.
  addEventListener('unhandledrejection', event => {
    if (event.reason === 'The plugin is not available on this platform') event.preventDefault()
  })
  Object.assign(globalThis, {
    CapacitorCustomPlatform: { name: 'android' },
    Capacitor: {
      PluginHeaders: Object.entries(methodsOf).map(([name, methods]) => ({ name, methods })),
      nativePromise: (plugin: string, method: string, options: unknown) => callNative(`${plugin}.${method}`, options),
      nativeCallback(_plugin: string, _method: string, _options: unknown, listener: () => void) {
        globalThis.zeroconfListener = listener
        listener()
      }
    }
  })
}

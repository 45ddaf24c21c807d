/**
 * A demonstration shop with the built client in a real browser. Roads get it through shopForRoads;
 * benchmarks open it themselves, after `npm run build`. Each page is a device of its own, with an empty memory.
 */
import type { Browser, Locator, Page } from 'playwright-core'
import { pagesPath } from '../../store-server/clientPages'
import { startStoreServer, type StoreServer, type StoreServerOptions } from '../../store-server/storeServer'
import type { BuildName } from '../../src/core/builds'
import { launchChromium } from './chromium'
import { noteFault } from './faults'
import { PATIENCE_MS } from './patience'

export const PHONE = { width: 360, height: 740 }
export const COUNTER = { width: 1280, height: 800 }

const WARNING = /^\[Vue (Router )?warn\]/

export type Viewport = typeof COUNTER

export interface BrowserShop {
  server: StoreServer
  /** Opens the first page of the shop's own build, or of the one named. */
  openPage(viewport?: Viewport, build?: BuildName): Promise<Page>
  /** Ends at the home screen, while the lists may still be coming. */
  signIn(page: Page, name?: string, password?: string): Promise<void>
  close(): Promise<void>
}

export async function openBrowserShop(options: StoreServerOptions = {}): Promise<BrowserShop> {
  const [server, browser] = await Promise.all([startStoreServer({ data: 'demo', ...options }), launchChromium()])

  return {
    server,
    async openPage(viewport = COUNTER, build) {
      const page = await openDevicePage(browser, viewport)
      await page.goto(server.url + pagesPath(options.appType ?? 'retail') + (build ? `${build}.html` : ''))
      return page
    },
    signIn,
    async close() {
      await browser.close()
      await server.close()
    }
  }
}

/** An empty page with a memory of its own, whose errors and warnings are noted. */
export async function openDevicePage(browser: Browser, viewport: Viewport): Promise<Page> {
  const context = await browser.newContext({ viewport })
  context.setDefaultTimeout(PATIENCE_MS)
  context.on('weberror', failure => noteFault(failure.error()))
  context.on('console', message => void (WARNING.test(message.text()) && noteFault(message.text())))
  return context.newPage()
}

export async function signIn(page: Page, name = 'admin', password = name): Promise<void> {
  await typeOver(page.getByLabel('Username:'), name)
  await typeOver(page.getByLabel('Password:'), password)
  await page.getByRole('button', { name: 'Login' }).click()
  await page.locator('.dashboard-tiles').waitFor({ state: 'attached' })
}

/** Key by key, as a person would: what sets the value at once hides faults of the field. */
export async function typeOver(entry: Locator, text: string): Promise<void> {
  const { keyboard } = entry.page()
  await entry.click()
  await keyboard.press('ControlOrMeta+a')
  await (text ? keyboard.type(text) : keyboard.press('Delete'))
}

/**
 * A demonstration shop with the built client in a real browser: `npm run build` comes first.
 * Each page is a device of its own, with an empty memory.
 */
import type { Page } from 'playwright-core'
import { pagesPath } from '../../store-server/clientPages'
import { startStoreServer, type StoreServer, type StoreServerOptions } from '../../store-server/storeServer'
import { launchChromium } from './chromium'

export const PHONE = { width: 360, height: 740 }
export const COUNTER = { width: 1280, height: 800 }

export interface BrowserShop {
  server: StoreServer
  /** Opens the client's first page. Errors of the page fail the test through `errors`. */
  openPage(viewport?: { width: number; height: number }): Promise<Page>
  signIn(page: Page, name?: string): Promise<void>
  readonly errors: string[]
  close(): Promise<void>
}

export async function openBrowserShop(options: StoreServerOptions = { data: 'demo' }): Promise<BrowserShop> {
  const server = await startStoreServer(options)
  const browser = await launchChromium()
  const errors: string[] = []

  return {
    server,
    errors,
    async openPage(viewport = COUNTER) {
      const page = await (await browser.newContext({ viewport })).newPage()
      page.on('pageerror', error => errors.push(error.stack ?? error.message))
      await page.goto(`${server.url}${pagesPath(options.appType ?? 'retail')}`)
      return page
    },
    async signIn(page, name = 'admin') {
      await page.getByLabel('Username:').fill(name)
      await page.getByLabel('Password:').fill(name)
      await page.getByRole('button', { name: 'Login' }).click()
      await page.getByPlaceholder('Search Module').waitFor()
    },
    async close() {
      await browser.close()
      await server.close()
    }
  }
}

/** How long a device that knows the shop takes from the address to the login, and how much script it loads. */
import { readdirSync, readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import { gzipSync } from 'node:zlib'
import type { Page } from 'playwright-core'
import { BUILT_CLIENT } from '../../store-server/clientPages'
import { openBrowserShop } from '../harness/browserShop'
import type { Measurement } from './setup/bench'
import { median } from './setup/statistics'

const RUNS = 15

const measure: Measurement = async () => {
  const shop = await openBrowserShop()
  try {
    const page = await shop.openPage()
    const address = page.url()
    const times: number[] = []
    // The first two fill the browser's caches: of files, then of compiled script.
    for (let run = -2; run < RUNS; run++) {
      await page.goto('about:blank')
      await page.goto(address, { waitUntil: 'commit' })
      const time = await untilNameCanBeTyped(page)
      if (run >= 0) times.push(time)
    }
    return [
      { figure: 'From opening the page to a usable login, median (ms)', value: median(times), limit: 2000 },
      { figure: 'The same, worst (ms)', value: Math.max(...times), limit: 2000 },
      { figure: 'Compressed script that the first page loads (kB)', value: compressedSize(await loadedScripts(page)) },
      { figure: 'Compressed script of the whole client (kB)', value: compressedSize(readdirSync(ASSETS)) }
    ]
  } finally {
    await shop.close()
  }
}

export default measure

const ASSETS = join(BUILT_CLIENT, 'assets')

/** Since the page was asked for. */
async function untilNameCanBeTyped(page: Page): Promise<number> {
  const time = await page.waitForFunction(() => document.activeElement?.matches('[name=username]') && performance.now())
  return (await time.jsonValue()) as number
}

async function loadedScripts(page: Page): Promise<string[]> {
  const addresses = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))
  return addresses.map(address => basename(new URL(address).pathname))
}

function compressedSize(files: string[]): number {
  const scripts = files.filter(name => name.endsWith('.js'))
  return scripts.reduce((sum, name) => sum + gzipSync(readFileSync(join(ASSETS, name), 'utf8')).length, 0) / 1000
}

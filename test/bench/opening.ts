/** How long a slow device takes from the address to the login, and how much script it loads. */
import { readdirSync, readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import { gzipSync } from 'node:zlib'
import type { Browser, Page } from 'playwright-core'
import { BUILT_CLIENT, pagesPath } from '../../store-server/clientPages'
import { startStoreServer } from '../../store-server/storeServer'
import { COUNTER, openDevicePage } from '../harness/browserShop'
import type { Measurement } from './setup/bench'
import { median } from './setup/statistics'

/**
 * Each run opens both pages once in a new device and once again.
 */
const RUNS = 5
/** As on a cheap tablet. */
const SLOWED = 4

const measure: Measurement = async ({ browser, emptyVuePage }) => {
  const server = await startStoreServer({ data: 'demo' })
  const runs: Record<'client' | 'empty', Opening>[] = []
  try {
    // The empty page and the client take turns, so a slow spell of the machine falls on both.
    while (runs.length < RUNS)
      runs.push({
        empty: await openAtNewDevice(browser, emptyVuePage),
        client: await openAtNewDevice(browser, server.url + pagesPath('retail'))
      })
  } finally {
    await server.close()
  }
  // Takes one moment of all runs, the first opening or the second, and gives the client's median
  // beside that of the empty page.
  const medians = (key: 'first' | 'again') => ({
    value: median(runs.map(({ client }) => client[key])),
    baseline: median(runs.map(({ empty }) => empty[key]))
  })
  return [
    {
      figure: 'To a usable login, empty cache, processor slowed four times; an empty Vue page, median (ms)',
      ...medians('first'),
      limit: 2000
    },
    { figure: 'The same at the second time (ms)', ...medians('again'), limit: 2000 },
    { figure: 'Compressed script that the first page runs (kB)', value: compressedSize(runs[0].client.scripts) },
    { figure: 'Compressed script of the whole client (kB)', value: compressedSize(readdirSync(ASSETS)) }
  ]
}

export default measure

/**
 * Used only inside functions, which run after the module has been loaded; code above that needed
 * it while loading would fail.
 */
const ASSETS = join(BUILT_CLIENT, 'assets')

interface Opening {
  first: number
  again: number
  scripts: string[]
}

async function openAtNewDevice(browser: Browser, address: string): Promise<Opening> {
  const page = await openDevicePage(browser, COUNTER)
  try {
    const session = await page.context().newCDPSession(page)
    // Set before the address is opened, so that the first script is slowed as well.
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWED })
    // Returns as soon as the response begins; the real end is found by the wait that follows.
    await page.goto(address, { waitUntil: 'commit' })
    const first = await untilNameCanBeTyped(page)
    const scripts = await page.evaluate(scriptsOfPage)
    // The same context keeps its cache, which makes this the second visit of one device.
    await page.reload({ waitUntil: 'commit' })
    return { first, again: await untilNameCanBeTyped(page), scripts: scripts.map(address => basename(address)) }
  } finally {
    // The cache goes with the context, so nothing of this run speeds up the next.
    await page.context().close()
  }
}

/** Since the page was asked for. */
async function untilNameCanBeTyped(page: Page): Promise<number> {
  // The condition gives false or undefined until the name field has the focus, and then the page's
  // clock, which ends the wait and is the result. The clock starts anew with the reload, so both
  // times count from their own start.
  const time = await page.waitForFunction(() => document.activeElement?.matches('[name=username]') && performance.now())
  return (await time.jsonValue()) as number
}

/** Runs in the page. */
const scriptsOfPage = () =>
  [...document.querySelectorAll('script[src], link[rel=modulepreload]')].map(
    element => element.getAttribute('src') ?? element.getAttribute('href')!
  )

/**
 * Takes bare file names and looks them up in the assets folder; styles and images are passed over.
 * Each file is compressed on its own, as it would be sent: 30,000 and 12,500 bytes give 42.5 kB.
 */
function compressedSize(files: string[]): number {
  const scripts = files.filter(name => name.endsWith('.js'))
  return scripts.reduce((sum, name) => sum + gzipSync(readFileSync(join(ASSETS, name), 'utf8')).length, 0) / 1000
}

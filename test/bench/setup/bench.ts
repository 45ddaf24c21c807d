/** What every measurement gets: a big shop, a browser, and a page with the client's services. */
import { mkdtemp, rm } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import express from 'express'
import type { Browser, Page } from 'playwright-core'
import { build } from 'vite'
import type { TendrikServerDetails } from '../../../src/store-link/serverRecords'
import { generate } from '../../../store-server/demoData'
import type { StoredDocument } from '../../../store-server/documents'
import { startStoreServer, type StoreServer } from '../../../store-server/storeServer'
import { launchChromium } from '../../harness/chromium'
import { openBigDevice, type BigDevice } from './bigDevice'

export const ITEMS = 20_000

export interface Bench {
  shop: StoreServer
  /** The shop as a client chooses it. */
  server: TendrikServerDetails
  browser: Browser
  /** Runs `measures` of the page beside this file. */
  page: Page
  /** The address of a page with Vue and one field. */
  emptyVuePage: string
  /** Made for the first who asks. */
  bigDevice: () => Promise<BigDevice>
  /** Between two measurements. */
  rest(): Promise<void>
}

export interface BenchRow {
  figure: string
  value: number
  /** What the same machine did in the same run without our code. */
  baseline?: number
  /** Absent for a figure that is only to be kept in view. */
  limit?: number
}

/** Default export of every file beside run.ts. */
export type Measurement = (bench: Bench) => Promise<BenchRow[]>

export async function withBench<Result>(work: (bench: Bench) => Promise<Result>): Promise<Result> {
  const shop = await startStoreServer({ data: { maindb: await itemDocuments() } })
  const browser = await launchChromium()
  const pages = await mkdtemp(join(tmpdir(), 'bench-'))
  const pageServer = createServer(express().use(express.static(pages)))
  let big: Promise<BigDevice> | undefined
  // Whoever asked for it has been told why it could not be made.
  const bigIfMade = () => big?.catch(() => undefined)
  try {
    await buildPage(pages)
    await new Promise<void>(resolve => pageServer.listen(0, '127.0.0.1', resolve))
    const page = await browser.newPage()
    const address = `http://127.0.0.1:${(pageServer.address() as AddressInfo).port}`
    await page.goto(address)
    return await work({
      shop,
      server: choiceOf(shop),
      browser,
      page,
      emptyVuePage: `${address}/emptyVue.html`,
      bigDevice: () => (big ??= openBigDevice()),
      rest: async () => (await bigIfMade())?.switchOff()
    })
  } finally {
    await (await bigIfMade())?.shop.close()
    await browser.close()
    pageServer.close()
    await shop.close()
    await rm(pages, { recursive: true })
  }
}

async function itemDocuments(): Promise<StoredDocument[]> {
  const items: StoredDocument[] = []
  for await (const { maindb = [] } of generate({ items: ITEMS }))
    items.push(...maindb.filter(({ _id }) => _id.startsWith('item_')))
  return items
}

async function buildPage(outDir: string): Promise<void> {
  const root = fileURLToPath(new URL('./page', import.meta.url))
  // One by one, or the empty page would load all of Vue that the other uses.
  for (const name of ['index', 'emptyVue']) {
    const rolldownOptions = { input: join(root, `${name}.html`) }
    await build({ root, configFile: false, logLevel: 'error', build: { outDir, emptyOutDir: false, rolldownOptions } })
  }
}

const choiceOf = ({ port, url }: StoreServer): TendrikServerDetails => ({
  appName: 'retail',
  serverIp: '127.0.0.1',
  port,
  tendrikServerUrl: url
})

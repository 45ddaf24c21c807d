/** Draws print pages out of sight and turns them into PDF, in a second browser: the till never waits for it. */
import { chromium, type BrowserContext, type Page } from 'playwright-core'
import type { PageWindowSize } from '../src/platform/desktopShell'
import type { PrinterPaper } from '../src/printing/paper/paper'
import { launchOptions } from './findBrowser'

export interface PageRenderer {
  /** Gives the page once it is drawn; the caller closes it. */
  draw(address: string, size: PageWindowSize, paper?: PrinterPaper): Promise<Page>
  /** A4 landscape. */
  markupToPdf(markup: string): Promise<Uint8Array>
  /** How many are open. */
  countPages(): Promise<number>
  close(): Promise<void>
}

const DRAWING_LIMIT_MS = 30_000
/** At this scale, what fills a portrait page still fits on a landscape page. */
const LANDSCAPE_SCALE = 0.7
const PRINT_PAGE = /^(\/app)?\/resourcesTemplates\/\w+\.html$/

export function pageRenderer(browserPath: string, origin: string): PageRenderer {
  let started: Promise<BrowserContext> | undefined

  async function start(): Promise<BrowserContext> {
    try {
      const browser = await chromium.launch(launchOptions(browserPath))
      browser.on('disconnected', () => (started = undefined))
      return await browser.newContext()
    } catch (error) {
      started = undefined
      throw error
    }
  }
  const context = () => (started ??= start())
  // Warm for the first receipt, which is told the reason if this fails.
  context().catch(() => {})

  return {
    draw: async (address, size, paper) => drawIn(await context(), origin, address, size, paper),
    async markupToPdf(markup) {
      const page = await (await context()).browser()!.newPage({ javaScriptEnabled: false })
      try {
        await page.setContent(markup, { timeout: DRAWING_LIMIT_MS })
        return new Uint8Array(await page.pdf({ format: 'A4', landscape: true, scale: LANDSCAPE_SCALE }))
      } finally {
        await page.close()
      }
    },
    countPages: async () => (await context()).pages().length,
    close: async () => (await started?.catch(() => undefined))?.browser()?.close()
  }
}

export async function drawIn(
  context: BrowserContext,
  origin: string,
  address: string,
  size: PageWindowSize,
  printerPaper?: PrinterPaper
) {
  const [path, query = ''] = address.split('?')
  const url = new URL(path, origin)
  if (url.origin !== origin || !PRINT_PAGE.test(url.pathname)) throw new Error(`No print page: ${path}`)

  const page = await context.newPage()
  const giveUp = setTimeout(() => void page.close(), DRAWING_LIMIT_MS)
  try {
    await page.setViewportSize({ width: size.width, height: size.height })
    // Beside the address, for which a long run of labels is too much.
    await page.addInitScript(`Object.assign(globalThis, ${JSON.stringify({ printQuery: query, printerPaper })})`)
    const answer = await page.goto(url.href, { waitUntil: 'domcontentloaded' })
    if (!answer?.ok()) throw new Error(`No print page: ${path}`)
    await page.evaluate('pageDrawn')
    return page
  } catch (error) {
    await page.close()
    throw error
  } finally {
    clearTimeout(giveUp)
  }
}

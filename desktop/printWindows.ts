/** The windows that the client opens on print pages; it knows them by number. */
import type { BrowserContext, Page } from 'playwright-core'
import type { PageWindowSize, PrintOptions } from '../src/platform/desktopShell'
import { drawIn, type PageRenderer } from './pageRenderer'
import type { Printers } from './printers'

export interface PrintWindows {
  /** Gives the number of a page whose address is still to come, in parts. */
  beginPage(): number
  addToAddress(id: number, part: string): void
  /** Done once the page is drawn. */
  openPage(id: number, size: PageWindowSize, deviceName?: string): Promise<void>
  printPage(id: number, options: PrintOptions): Promise<void>
  closePage(id: number): Promise<void>
}

interface Surroundings {
  origin: string
  renderer: PageRenderer
  printers: Printers
  /** The browser that opens the windows which the user is to see. */
  screen: BrowserContext
}

export function printWindows({ origin, printers, renderer, screen }: Surroundings): PrintWindows {
  // What is printed is always the hidden page; a shown window is its twin.
  const windows = new Map<number, { hidden: Page; shown?: Page }>()
  const addresses = new Map<number, string>()
  let lastId = 0

  async function closePage(id: number): Promise<void> {
    const window = windows.get(id)
    windows.delete(id)
    await Promise.all([window?.hidden.close(), window?.shown?.close()])
  }

  return {
    beginPage() {
      addresses.set(++lastId, '')
      return lastId
    },
    addToAddress: (id, part) => void addresses.set(id, addresses.get(id) + part),
    async openPage(id, size, deviceName = '') {
      const address = addresses.get(id) ?? ''
      addresses.delete(id)
      // A printer that doesn't tell its paper prints all the same.
      const paper = await printers.paper(deviceName).catch(() => undefined)
      const hidden = await renderer.draw(address, size, paper)
      windows.set(id, { hidden })
      if (!size.show) return
      try {
        const shown = await drawIn(screen, origin, address, size, paper)
        windows.set(id, { hidden, shown: shown.on('close', () => closePage(id)) })
      } catch (error) {
        await closePage(id)
        throw error
      }
    },
    async printPage(id, options) {
      const page = windows.get(id)?.hidden
      if (!page) throw new Error('The window is closed.')
      const pdf = await page.pdf({ format: 'A4', preferCSSPageSize: true, printBackground: false })
      await printers.print(pdf, await page.title(), options)
    },
    closePage
  }
}

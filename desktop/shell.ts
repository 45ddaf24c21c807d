/** The desktop shell: the client in a window of its own, with what `src/platform/desktopShell.ts` promises it. */
import { randomUUID } from 'node:crypto'
import { mkdir } from 'node:fs/promises'
import { basename, join } from 'node:path'
import type { Download, Page } from 'playwright-core'
import type { Mail, Mailbox } from '../src/platform/desktopShell'
import { dataFiles } from './dataFolder'
import { logFiles } from './logFiles'
import { sendMail } from './mail'
import { otherPrograms } from './otherPrograms'
import { pageRenderer, type PageRenderer } from './pageRenderer'
import { servePages } from './pageServer'
import { systemPrinters } from './printers'
import { printWindows } from './printWindows'
import type { ShellSettings } from './settings'
import { openTillWindow, type TillWindow } from './tillWindow'

export interface Shell {
  /** The page that the client runs in. */
  page: Page
  renderer: PageRenderer
  dataFolder: string
  logError(error: unknown): void
  /** Resolves when the window is gone, whoever closed it, and all else has ended. */
  closed: Promise<void>
  close(): Promise<void>
}

const OWNER_ONLY = 0o700

/**
 * The order matters: the log needs the data folder, the window needs the page server's origin, and
 * the client's members need the window's page, so the client is loaded last.
 */
export async function openShell(settings: ShellSettings): Promise<Shell> {
  // The browser's profile lies beside it, out of the client's reach.
  const dataFolder = join(settings.home, 'data')
  await mkdir(dataFolder, { recursive: true, mode: OWNER_ONLY })
  const log = logFiles(dataFolder, settings.isHeadless)
  // An Error is logged by its stack. Anything else that was thrown, or an error without a stack,
  // is logged as its string.
  const logError = (error: unknown) => void log.log('error', (error instanceof Error && error.stack) || String(error))

  // Declared ahead of the page server, whose callback brings it to the front. Until the window is
  // open, that callback does nothing.
  let till: TillWindow | undefined
  const pages = await servePages(settings.pagesFolder, settings.port, () => void till?.focus().catch(logError))
  const renderer = pageRenderer(settings.browser, pages.origin)
  let closing: Promise<void> | undefined
  // The first call stores its promise and later calls get the same one, so the parts are closed
  // once. `allSettled` waits for the three even when one fails, and only then is the log closed.
  const close = () =>
    (closing ??= Promise.allSettled([till?.close(), renderer.close(), pages.close()]).then(() => log.close()))

  try {
    till = await openTillWindow(settings, pages.origin)
    const { page } = till
    // Listens before the client is loaded, so a window that the user closes meanwhile is noticed
    // too. Closing it by hand thus ends the server and the renderer as well.
    const closed = new Promise<void>(resolve => page.once('close', () => resolve(close())))
    const files = dataFiles(dataFolder)
    const programs = otherPrograms(dataFolder)
    const printers = systemPrinters()
    const members = {
      ...files,
      ...programs,
      ...printWindows({ origin: pages.origin, renderer, printers, screen: page.context() }),
      listPrinters: printers.list,
      async renderPdf(markup: string, fileName: string) {
        // Of "bills/invoice.pdf" only "invoice.pdf" is kept, and the random id keeps two
        // attachments of that name apart. The path is relative, as `files` takes it.
        const path = `mail/${randomUUID()}-${basename(fileName)}`
        await files.writeFile(path, await renderer.markupToPdf(markup), { isPrivate: true })
        return path
      },
      sendMail: (mailbox: Mailbox, mail: Mail) => sendMail(settings.mail, files, mailbox, mail),
      networkAddresses: settings.networkAddresses,
      openLog: log.open,
      log: log.log,
      focusWindow: till.focus,
      // Hands back no promise, since the page that asks is itself about to be closed.
      quit: () => void close()
    }

    /** The browser would delete it when it closes. */
    async function keep(download: Download): Promise<void> {
      const file = join(dataFolder, 'downloads', basename(download.suggestedFilename()))
      await download.saveAs(file)
      if (!settings.isHeadless) await programs.showFileInFolder(file)
    }

    page.on('download', download => keep(download).catch(logError))
    await till.showClient(members, { addresses: settings.networkAddresses(), storePort: settings.storePort })
    return { page, renderer, dataFolder, logError, closed, close }
  } catch (error) {
    // Ends whatever was started before the failure, then passes the error on. The window may not
    // exist yet, which `close` allows for.
    await close()
    throw error
  }
}

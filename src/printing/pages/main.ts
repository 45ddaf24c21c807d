/** The script of all print pages but the labels'. */
import './page.sass'
import { createApp } from 'vue'
import type { PrinterPaper } from '../paper/paper'
import { PAGE_SETTINGS, shopOnPaper } from '../paper/shopOnPaper'
import { DOCUMENT_PAGES, type DocumentName } from './documentPages'
import { SETTINGS_PARAMETER, type PageSettings } from './pageAddress'
import { drawPage } from './printPage'

declare global {
  /** From the desktop shell, which has asked the printer. */
  var printerPaper: PrinterPaper | undefined
}

drawPage(parameters => {
  const name = document.documentElement.dataset.page as DocumentName
  const sent = parameters[SETTINGS_PARAMETER[name] ?? ''] as PageSettings | undefined
  const settings: PageSettings = { ...sent, printerPaper: globalThis.printerPaper }
  const page = createApp({
    setup() {
      const content = DOCUMENT_PAGES[name](parameters as never, shopOnPaper(settings))
      return () => content
    }
  })
  // Half a receipt must not pass for a whole one.
  page.config.throwUnhandledErrorInProduction = true
  page.provide(PAGE_SETTINGS, settings).mount(document.body.appendChild(document.createElement('div')))
})

/** The script of all print pages but the labels'. */
import './page.sass'
import { createApp } from 'vue'
import { PAGE_SETTINGS, shopOnPaper } from '../paper/shopOnPaper'
import { DOCUMENT_PAGES, type DocumentName } from './documentPages'
import { SETTINGS_PARAMETER, type PageSettings } from './pageAddress'
import { drawPage } from './printPage'

drawPage(parameters => {
  const name = document.documentElement.dataset.page as DocumentName
  const settings = (parameters[SETTINGS_PARAMETER[name] ?? ''] ?? {}) as PageSettings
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

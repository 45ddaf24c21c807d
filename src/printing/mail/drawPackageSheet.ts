import { createApp } from 'vue'
import type { PackageDetails } from '../packageDetails'
import type { PageSettings } from '../pages/pageAddress'
import { PAGE_SETTINGS, shopOnPaper } from '../paper/shopOnPaper'
import DocumentSheet from '../sheets/DocumentSheet.vue'
import { packageSheet } from '../sheets/printOnlySheets'

/** No screen shows package details: they are drawn beside the page. */
export function drawPackageSheet(details: PackageDetails, settings: PageSettings): Element {
  const place = document.createElement('div')
  const drawing = createApp(DocumentSheet, { sheet: packageSheet(details, shopOnPaper(settings)) })
  drawing.provide(PAGE_SETTINGS, settings).mount(place)
  const sheet = place.cloneNode(true) as Element
  drawing.unmount()
  return sheet
}

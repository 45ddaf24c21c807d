/*
 * Turns package details into a plain element that can be mailed without ever being on the page.
 * `packageSheet` decides the content, small helpers turn its texts into virtual nodes, and Vue
 * renders them into a new `div` that belongs to the caller.
 */
import { h, render } from 'vue'
import type { PackageDetails } from '../packageDetails'
import type { PageSettings } from '../pages/pageAddress'
import { shopOnPaper } from '../paper/shopOnPaper'
import type { LabelledValue } from '../receipt/receipt'
import { packageSheet } from '../sheets/printOnlySheets'

/** No screen shows package details. They are drawn here, in a sheet's styles: services load without templates. */
export function drawPackageSheet(details: PackageDetails, settings: PageSettings): Element {
  const { company, facts, tables = [], title, totals } = packageSheet(details, shopOnPaper(settings))
  const lines = (list: LabelledValue[] = []) => list.map(({ label, value }) => h('div', `${label} ${value}`))
  const cells = (tag: string, texts: string[]) => texts.map(text => h(tag, text))
  // Each row has a table body of its own, which keeps its cells together with the line of details
  // beneath them.
  const drawnTables = tables.map(({ headings, rows }) =>
    h('table', [
      h('thead', h('tr', cells('th', headings))),
      ...rows.map(row => h('tbody', [h('tr', cells('td', row.cells)), h('tr', h('td', lines(row.details)))]))
    ])
  )
  const head = h('header', [h('div', { class: 'company' }, company), h('h3', title)])
  const place = document.createElement('div')
  render(h('article', { class: 'document' }, [head, ...lines(facts), ...drawnTables, ...lines(totals)]), place)
  return place
}

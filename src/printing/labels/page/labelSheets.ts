/** Lays labels out on their sheets. Lengths are millimetres. */
import type { BarcodeSettings } from '../../../settings/sections/barcodeSettings'
import type { LabelRecord } from '../../printRecords'
import { emptyPlaces, labelGrid, type LabelJob } from '../labelJobs'
import { barsOf } from './bars'

/**
 * This key is both a field of the record and the sign for `part` to draw bars; `label` leaves it
 * out when it counts text lines.
 */
const BARS = 'barcodeImage'
const PLAIN_DESIGN = ['name', BARS, 'barcode']
/** The part of a label's height that its texts get when it also has bars. */
const TEXT_SHARE = 0.6
const HIGHEST_LINE = 4.5
/** How a record says that the item has no such text, as one without sizes. */
const NO_TEXT = '--'

export function labelSheets(job: LabelJob): HTMLElement[] {
  const sheet = hasSheets(job.barcodeSettings) ? job.barcodeSettings : singleLabel(job.barcodeSettings)
  const { across, down } = labelGrid(sheet)
  // On a roll this is 1, so `emptyPlaces` gives 0 there whatever the offset is. It is 0 when even
  // a single label has no usable width or height.
  const perSheet = across * down
  if (!perSheet) throw new Error('The label settings give no size')

  const { currentDesign, designs } = sheet
  // The setting may be a number or a text such as "1". One that can't be parsed, or that points
  // past the list, finds no design and gives the plain one.
  const keys = designs?.[Number.parseInt(String(currentDesign), 10)]?.data.map(({ key }) => key) ?? PLAIN_DESIGN
  const places = [
    ...Array.from({ length: emptyPlaces(job, perSheet) }, () => element('label')),
    ...job.item.map(record => label(record, keys, sheet))
  ]
  // With 12 places a sheet, 3 empty ones and 10 labels make 13 places: two sheets, the second
  // holding one label.
  const sheets = Array.from({ length: Math.ceil(places.length / perSheet) }, (_, index) =>
    element('sheet', ...places.slice(index * perSheet, (index + 1) * perSheet))
  )
  return [measures(sheet, across), ...sheets]
}

const hasSheets = (sheet: BarcodeSettings) => Object.values(labelGrid(sheet)).every(Boolean)

/** On a roll each label is a page. */
const singleLabel = (settings: BarcodeSettings): BarcodeSettings => ({
  ...settings,
  ...{ paperWidth: settings.width, paperHeight: settings.height },
  ...{ a4Top: 0, a4Bottom: 0, a4Left: 0, a4Right: 0, marginRight: 0, marginBottom: 0 }
})

/** The fewer lines a label has, the larger they are. */
function label(record: LabelRecord, keys: string[], { height }: BarcodeSettings): HTMLElement {
  // A field that is missing from the record gives an empty text, not `NO_TEXT`, so it stays and
  // takes up a blank line.
  const shown = keys.filter(key => textOf(record, key) !== NO_TEXT)
  const textLines = shown.filter(key => key !== BARS).length || 1
  const room = Number(height) * (shown.includes(BARS) ? TEXT_SHARE : 1)
  const made = element('label', ...shown.map(key => part(record, key)))
  // At a height of 25 with bars, the texts share 15 mm: five lines get 3 mm each, while two would
  // get 7.5 and are held at 4.5.
  made.style.setProperty('--line', `${Math.min(HIGHEST_LINE, room / textLines)}mm`)
  return made
}

function part(record: LabelRecord, key: string): Element {
  const text = textOf(record, key)
  // A code that can't be drawn as bars is printed as text, so the label still shows it.
  return (key === BARS && barsOf(text)) || element('line', text)
}

function textOf(record: LabelRecord, key: string): string {
  const value: unknown = Reflect.get(record, key)
  return typeof value === 'string' || typeof value === 'number' ? String(value) : ''
}

function element(className: string, ...content: (Node | string)[]): HTMLElement {
  const made = Object.assign(document.createElement('div'), { className })
  made.append(...content)
  return made
}

/**
 * `labelGrid` has already given 0 for any length that is not a number, so none reaches the styles.
 * The right and bottom margins are not written: they have done their part in limiting the count of
 * labels.
 */
function measures(sheet: BarcodeSettings, across: number): HTMLElement {
  const mm = (length?: number) => `${Number(length)}mm`
  const textContent = `
    @page { size: ${mm(sheet.paperWidth)} ${mm(sheet.paperHeight)}; margin: 0 }
    .sheet {
      width: ${mm(sheet.paperWidth)};
      height: ${mm(sheet.paperHeight)};
      padding: ${mm(sheet.a4Top)} 0 0 ${mm(sheet.a4Left)};
      grid-template-columns: repeat(${across}, ${mm(sheet.width)});
      grid-auto-rows: ${mm(sheet.height)};
      gap: ${mm(sheet.marginBottom)} ${mm(sheet.marginRight)};
    }`
  return Object.assign(document.createElement('style'), { textContent })
}

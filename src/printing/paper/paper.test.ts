import { expect, it } from 'vitest'
import type { InvoiceSettings } from '../../settings/settingsDocument'
import { paperOf, type Paper } from './paper'

const around = { padding: 1, bodyMarginLeft: 1, bodyMarginRight: '1' }

it.each<[InvoiceSettings, Paper]>([
  [{}, { width: 210, height: 297, margin: 10 }],
  [
    { ...around, bodyWidthPerc: 'auto', landscape: true },
    { width: 297, height: 210, margin: 10 }
  ],
  [
    { ...around, bodyWidthPerc: 190, disablePrinterMargin: true },
    { width: 210, height: 297, margin: 0 }
  ],
  [
    { ...around, bodyWidthPerc: '76' },
    { width: 80, margin: 0 }
  ],
  [
    { ...around, bodyWidthPerc: 54, landscape: true },
    { width: 58, margin: 0 }
  ]
])('%j is made for %j', (settings, paper) => {
  expect(paperOf(settings)).toEqual(paper)
})

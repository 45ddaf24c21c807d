/*
 * Checks which paper invoices and kitchen tickets get from the invoice settings and the printer's
 * own paper, and how long a piece of a roll must be for a slip. The tables call the functions
 * directly, since these depend on nothing but their arguments.
 */
import { expect, it } from 'vitest'
import type { InvoiceSettings } from '../../settings/settingsDocument'
import { lengthFor, paperOf, ticketPaperOf, type Paper, type SheetSize } from './paper'

/**
 * Adds 1 + 1 + 2 * 1 = 4 mm to the text width; one margin is text, as settings may hold it.
 */
const around = { padding: 1, bodyMarginLeft: 1, bodyMarginRight: '1' }

// 76 + 4 gives a roll of 80 mm, and 54 + 4 one of 58, which ignores landscape; 190 + 4 is wider
// than any roll and gives A4.
it.each<[InvoiceSettings, Paper]>([
  [{}, { width: 210, height: 297, margin: 10, isAssumed: true }],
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
  // toEqual passes over members that are undefined, such as the lengths of a roll without any.
  expect(paperOf(settings)).toEqual(paper)
})

const [ROLL, A5] = [
  { width: 72, height: 297 },
  { width: 148, height: 210 }
]

// In the third row the invoice keeps to A4 though the printer holds a roll, while the ticket
// follows the printer.
it.each<[SheetSize | undefined, InvoiceSettings, Paper, Paper]>([
  [ROLL, {}, { width: 72, margin: 0 }, { width: 72, margin: 0 }],
  [A5, {}, { ...A5, margin: 10 }, { ...A5, margin: 10 }],
  [ROLL, { bodyWidthPerc: 190 }, { width: 210, height: 297, margin: 10 }, { width: 72, margin: 0 }],
  [undefined, {}, { width: 210, height: 297, margin: 10, isAssumed: true }, { width: 80, margin: 0 }]
])('a printer with %j and %j gets invoices on %j, and KOTs on %j', (printerPaper, settings, invoice, ticket) => {
  expect([paperOf(settings, printerPaper), ticketPaperOf(settings, printerPaper)]).toEqual([invoice, ticket])
})

it.each<[number[] | undefined, number, number]>([
  [undefined, 500, 500],
  [[100, 297], 80, 100],
  [[100, 297], 120, 297],
  [[100, 297], 500, 297]
])('on a roll whose driver offers the lengths %j, a slip of %s mm gets %s', (lengths, slip, length) => {
  expect(lengthFor(paperOf({}, { ...ROLL, lengths }), slip)).toBe(length)
})

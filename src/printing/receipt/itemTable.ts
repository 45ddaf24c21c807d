/** The table of what was sold: one column for each switch that is on, and one for each tax of the sale. */
import { percentText } from '../../common/numbers/money'
import { printedDate, switchedOn, text, wordsOf, type LabelledValue, type Receipt } from './receipt'
import type { ReceiptLine } from './receiptSale'

type Align = 'left' | 'center' | 'right'

/** What a line says that lacks a figure which others have. */
const ABSENT = 'N/A'

export interface ItemColumn {
  heading: string
  align: Align
  isTax?: boolean
  /** Stands in a row of its own where the paper is too narrow for all columns. */
  isName?: boolean
  /** Stands below the name there, behind its heading. */
  isDetail?: boolean
  /** Its first line breaks anywhere. What stands below, such as serial numbers, and all figures stay whole. */
  canBreak?: boolean
  cell(line: ReceiptLine, index: number): string
  /** Below the lines. */
  total?: string
}

export function itemColumns(receipt: Receipt): ItemColumn[] {
  const { invoice, sale, settings, appType = '', figure, quantity, unitFigure } = receipt
  const words = wordsOf(receipt)
  const isKnown = (field: 'batchId' | 'expiry' | 'hsn') => sale.cart?.some(line => line[field])
  return switchedOn<ItemColumn>([
    {
      isShown: invoice.showSNum,
      heading: 'S.No.',
      align: 'center',
      isName: true,
      cell: (_line, index) => `${index + 1}.`
    },
    {
      isShown: invoice.showItemName,
      heading: 'Item',
      align: 'left',
      isName: true,
      canBreak: true,
      cell: line => itemText(line, receipt),
      total: 'Grand Total'
    },
    {
      isShown: invoice.showBatchId && isKnown('batchId'),
      heading: 'Batch Id',
      align: 'center',
      isDetail: true,
      cell: line => text(line.batchId) || ABSENT
    },
    {
      isShown: invoice.showExpiryDate && isKnown('expiry'),
      heading: 'Expiry Date',
      align: 'center',
      isDetail: true,
      cell: line => printedDate(line.expiry, 'DD/MM/YYYY') || ABSENT
    },
    {
      isShown: invoice.showQuantity,
      heading: words('Quantity', 'Qty'),
      align: 'center',
      cell: line => quantity(line.quantity),
      total: quantity(sale.totalQuantity)
    },
    { isShown: invoice.showUnit, heading: 'Unit', align: 'left', cell: line => text(line.unit) },
    { isShown: invoice.showItemNumber, heading: 'Barcode', align: 'left', cell: line => text(line.item_number) },
    {
      isShown: invoice.showHSN && isKnown('hsn'),
      heading: settings.HSN?.[appType] ?? '',
      align: 'left',
      isDetail: true,
      cell: line => text(line.hsn)
    },
    { isShown: invoice.showMRP, heading: 'MRP', align: 'center', cell: line => figure(line.mrp) },
    {
      isShown: invoice.showWarranty,
      heading: words('Warranty', 'Wty'),
      align: 'center',
      cell: line => `${text(line.warranty)} ${text(line.warrantyTerms)}`.trim()
    },
    { isShown: invoice.showPrice, heading: 'Price', align: 'right', cell: line => unitFigure(line.price) },
    {
      isShown: invoice.showPriceExTax,
      heading: words('Price Excluding Tax', 'Price Ex Tax'),
      align: 'right',
      cell: line => figure(line.sellingPriceExcludingTax)
    },
    {
      isShown: invoice.showDiscTotal,
      heading: 'Discounted Total',
      align: 'right',
      cell: line => figure(line.discounted_total)
    },
    {
      isShown: invoice.showDiscPrice,
      heading: `Discount (${settings.currencySymbol?.value ?? ''})`,
      align: 'right',
      cell: line => figure(line.discounted_price)
    },
    {
      isShown: invoice.showTaxableAmt,
      heading: words('Taxable Amount', 'Taxable Amt'),
      align: 'right',
      cell: line => figure(line.discounted_total)
    },
    ...taxColumns(receipt),
    {
      isShown: invoice.showDiscount,
      heading: words('Discount %', 'Disc. %'),
      align: 'center',
      cell: line => figure(line.discount)
    },
    {
      isShown: invoice.showTotalWithTax,
      heading: words('Net Total', 'Total'),
      align: 'right',
      cell: line => figure(line.totalWithTax)
    }
  ])
}

function taxColumns({ invoice, sale, settings, figure }: Receipt): (ItemColumn & { isShown: unknown })[] {
  const cell = (line: ReceiptLine, taxName: string) =>
    (line.itemTaxList ?? [])
      .filter(({ name }) => name === taxName)
      .map(({ Amt, percent }) => `${figure(Amt)} (${percentText(percent, settings)})`)
      .join('\n')
  return Object.keys(sale.taxes ?? {}).map(taxName => ({
    isShown: invoice.showGSTAmt,
    heading: taxName,
    align: 'center',
    isTax: true,
    cell: line => cell(line, taxName)
  }))
}

/** The name, and below it what tells this piece from others of its kind. */
function itemText(line: ReceiptLine, { invoice }: Receipt): string {
  const imeiNumbers = invoice.showIMEI && line.imeiCount ? (line.imeiNumbers ?? []) : []
  return [
    line.name,
    invoice.showVariants && line.skuName,
    invoice.showSerialNum && line.serialnumber,
    ...imeiNumbers.map((number, index) => `IMEI ${index + 1}: ${number}`)
  ]
    .filter(Boolean)
    .join('\n')
}

/** Above the figures, where the paper is too narrow for all columns. */
export function foldedName(columns: ItemColumn[], texts: string[]): string {
  const name = texts.filter((text, index) => text && columns[index].isName)
  const details = columns.flatMap((column, index) => detail(column, texts[index]))
  return [name.join(' '), details.map(({ label, value }) => `${label} ${value}`).join(', ')].filter(Boolean).join('\n')
}

/** For papers without these columns. */
export const itemDetails = (line: ReceiptLine, columns: ItemColumn[]): LabelledValue[] =>
  columns.flatMap(column => (column.isDetail ? detail(column, column.cell(line, 0)) : []))

const detail = ({ heading, isDetail }: ItemColumn, value: string): LabelledValue[] =>
  isDetail && value && value !== ABSENT ? [{ label: `${heading}:`, value }] : []

/** The row below the lines: each total in its own column, that of the money always in the last one. */
export function itemTotals({ sale, figure }: Receipt, columns: ItemColumn[]): string[] {
  const isLast = (index: number) => index === columns.length - 1
  return columns.map(({ total = '' }, index) => (isLast(index) ? figure(sale.totalNoSpotDiscount) : total))
}

/** All that is known of one sold or received line, as labelled texts. */
import dayjs from 'dayjs'
import type { AnyLine } from '../return-lookup/foundRecords'
import { entriesOf } from '../transactions/documents/fieldKinds'
import { discountPercent, unitOf } from './returnSides'

export const NOT_AVAILABLE = 'N/A'

interface Context {
  appType?: string
  /** Of the sale; a purchase line carries its own. */
  billDiscountPercent?: number
  figure(value: unknown): number | string
  quantityText(quantity: number): string
  unitFigure(price: unknown): string
}

type Row = [label: string, value: number | string | undefined]

export function lineDetails(line: AnyLine & { retUnit?: string }, context: Context): Row[] {
  const { billDiscountPercent = 0, figure, quantityText, unitFigure } = context
  const { purchasePrice, mrp, pProfilesData = {} } = unitOf(line)
  const money = line.computations!
  const ownBillDiscount = typeof line.globalDiscountInfo === 'object' && line.globalDiscountInfo.percent
  return [
    ['Name', line.name],
    ['Quantity', `${quantityText(line.quantity_purchased)} ${line.retUnit ?? line.unit}`],
    ['Purchase Price', unitFigure(purchasePrice)],
    ['MRP', unitFigure(mrp)],
    ['Selling Price', unitFigure(Object.values(pProfilesData)[0]?.sellingPrice)],
    ...origin(line, context.appType),
    ['Item Description', line.description],
    ['Total Price', figure(money.total)],
    ['Discount %', figure(discountPercent(line))],
    ['Discount Amount', figure(money.discountAmt)],
    ['On Bill Discount %', figure(ownBillDiscount || billDiscountPercent)],
    ['Item Subtotal', figure(money.subTotal)],
    ['Tax(%)', figure(money.totalTaxPercent)],
    ['Total Tax Amount', figure(money.tax)],
    ['Total Charges', ('chargesAmt' in money && figure(money.chargesAmt)) || NOT_AVAILABLE],
    ['Item Grand Total', figure(money.total)]
  ]
}

function origin(
  { batchId, expiry, hasBatchNumber, imeiNumbers, serialnumber, uniqueDetails }: AnyLine,
  appType?: string
) {
  const rows: Row[] = []
  if (!uniqueDetails && appType !== 'restaurant')
    rows.push(['Serial Number', serialnumber || NOT_AVAILABLE], ['IMEI Numbers', entriesOf(imeiNumbers).join('\n')])
  if (batchId) rows.push(['Item Batch Id', appType === 'pharmacy' || hasBatchNumber ? batchId : NOT_AVAILABLE])
  if (expiry) rows.push(['Expiry Date', dayjs(Number(expiry) || expiry).format('MMM D, YYYY h:mm:ss A')])
  return rows
}

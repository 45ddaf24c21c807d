/** The receipt of a return. */
import { dateTimeText } from '../common/numbers/dates'
import { leastPayment, percentText } from '../common/numbers/money'
import type { ShopOnPaper } from '../printing/paper/shopOnPaper'
import { printedDate } from '../printing/receipt/receipt'
import { letterhead, line, mainLine, present, type Sheet, type SheetRow } from '../printing/sheets/sheet'
import type { ReturnLine } from '../return-lookup/returnDataClass'
import { unitsOf } from '../return-lookup/stuckUnits'
import { entriesOf } from '../transactions/documents/fieldKinds'
import type { CompletedReturn } from './kit/completion'
import { discountPercent, lineTotal, paidPrice, type ReturnSide } from './returnSides'

export function returnSheet(completed: CompletedReturn, side: ReturnSide, shop: ShopOnPaper): Sheet {
  const { comment, customerInfo: person, returnData, time } = completed
  const { HSN, appType = '', currencySymbol, invoiceSettings, ownersInfo, paperReceipt, shopLogo } = shop.settings
  const inMoney = (heading: string) => `${heading} (${currencySymbol?.value?.trim() ?? ''})`
  const lines = returnData.returnArray.filter(item => item.quantity_purchased)
  const hasHsn = paperReceipt?.hsn_display && lines.some(({ hsn }) => hsn)
  return {
    ...letterhead(shop),
    logo: ['logo_left', 'logo_right'].includes(shopLogo?.position ?? '') ? shopLogo?.path : undefined,
    title: invoiceSettings?.invoiceTitle ?? '',
    // The title is that of invoices: nobody must take this for one.
    subtitles: present(
      `${side.kind === 'sale' ? 'Sale' : 'Purchase'} Return`,
      dateTimeText(time, shop.settings),
      ownersInfo?.gstin && `GSTIN:${ownersInfo.gstin}`
    ),
    facts: person
      ? present(
          line(`${side.person}:`, side.nameOf(person)),
          person.phone_number && line('Mobile:', person.phone_number)
        )
      : [],
    tables: [
      {
        headings: present('Item', hasHsn && (HSN?.[appType] ?? 'HSN'), inMoney('Price'), 'Qty', inMoney('Total')),
        rows: lines.map(item => itemRow(item, hasHsn, shop))
      }
    ],
    totals: totals(completed, side, shop),
    notes: [comment]
  }
}

function itemRow(
  item: ReturnLine,
  hasHsn: boolean | undefined,
  { figure, quantity, settings, unitFigure }: ShopOnPaper
): SheetRow {
  const { invoiceSettings: { showBatchId, showExpiryDate } = {}, paperReceipt: shown = {} } = settings
  return {
    cells: [
      item.name ?? '',
      ...(hasHsn ? [item.hsn ?? ''] : []),
      unitFigure(paidPrice(item)),
      `${quantity(item.quantity_purchased)} ${item.unit}`,
      figure(lineTotal(item))
    ],
    details: present(
      shown.varients_display && item.skuName && line(item.skuName),
      showBatchId && item.batchId && line('Batch Id:', item.batchId),
      showExpiryDate && item.expiry && line('Expiry Date:', printedDate(item.expiry, 'DD/MM/YYYY')),
      ...unitsOf(item).flatMap(({ serialnumber, imeiNumbers = [] }) => [
        shown.serialNo_display && serialnumber && line('Serial No:', serialnumber),
        ...imeiNumbers.map((number, index) => shown.imei_display && line(`IMEI No. ${index + 1}:`, number))
      ]),
      shown.discount_display && discountPercent(item) && line('Discount:', `${figure(discountPercent(item))}%`),
      shown.tax_display && taxLine(item, settings)
    )
  }
}

function taxLine({ itemTaxList }: ReturnLine, settings: ShopOnPaper['settings']) {
  const rates = entriesOf(itemTaxList).map(({ name, percent }) => `${name} tax${percentText(percent, settings)}`)
  return rates.length && line(rates.join(', '))
}

function totals({ paymentData, returnData }: CompletedReturn, side: ReturnSide, shop: ShopOnPaper) {
  const { figure, money, price, settings } = shop
  const { globalDiscountInfo = {}, taxes, total } = returnData.newCart!
  const { percent = 0 } = globalDiscountInfo
  // That of a purchase is the whole bill's. The lines tell the return's share: they are without it.
  const ofLines = returnData.returnArray.reduce((sum, line) => sum + (lineTotal(line) ?? 0), 0)
  const amt = (side.kind === 'sale' ? globalDiscountInfo.amt : percent && ofLines - total) ?? 0
  const roundOff = side.kind === 'sale' ? total - ofLines : 0
  return present(
    Math.abs(roundOff) > leastPayment(settings) / 2 && line('Round Off:', figure(roundOff)),
    mainLine('Total:', figure(total)),
    ...Object.entries(taxes).map(([name, amount]) => line(`${name}:`, `+${price(amount)}`)),
    ...Object.entries(paymentData.paymentList).map(([type, amount]) => line(`${type}:`, figure(amount))),
    percent > 0 && line('On-Bill Discount %', figure(percent)),
    amt > 0 && line('On-Bill Discount', money(amt)),
    line('Change Due:', figure(Math.min(paymentData.amount_due, 0)))
  )
}

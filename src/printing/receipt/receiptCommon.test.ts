/*
 * Runs the receipt preparation against test services and checks what it leaves on the screen
 * object: the column count, the layout styles, the amount in words and the tax total. Each case
 * goes through `prepared`, which sets the settings and the sale first and then lets the
 * preparation fill the screen.
 */
import { expect, it, vi } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import type { InvoiceSettings } from '../../settings/settingsDocument'
import type { ReceiptKit } from './receiptCommon'
import type { ShowsSale } from './receiptHost'
import type { ReceiptSale } from './receiptSale'

/**
 * Shared by all tests here; `prepared` replaces the settings on each call, so none carry over from
 * the case before.
 */
const services = createTestServices()

/**
 * Settings and sale have to be in place before `receiptCommonFunc` runs, as it works from them.
 * The object passed in is the one returned, so a test can prepare the same screen twice.
 */
function prepared(
  invoiceSettings?: InvoiceSettings,
  salesData?: ReceiptSale,
  screen: ShowsSale & Partial<ReceiptKit> = {}
) {
  services.appState.mergedConfigurationsData = { invoiceSettings }
  screen.serverSalesDataClone = { salesData }
  services.receiptCommon.receiptCommonFunc(screen)
  return screen as ReceiptKit
}

/**
 * Six switches, but five counted columns: the serial number doesn't count.
 */
const fiveColumns = {
  showSNum: true,
  showItemName: true,
  showQuantity: true,
  showPrice: true,
  showDiscount: true,
  showTotalWithTax: true
}

// Batch and expiry leave the count at 5. Two taxes raise it to 7 once a tax switch is on,
// whichever it is; without taxes the switch adds nothing.
it.each<[InvoiceSettings | undefined, ReceiptSale['taxes'], number]>([
  [undefined, { CGST: 1, SGST: 1 }, 0],
  [{ ...fiveColumns, showBatchId: true, showExpiryDate: true }, { CGST: 1, SGST: 1 }, 5],
  [{ ...fiveColumns, showGSTAmt: true }, { CGST: 1, SGST: 1 }, 7],
  [{ ...fiveColumns, showGSTOnlyPercent: true }, { CGST: 1, SGST: 1 }, 7],
  [{ ...fiveColumns, showGSTAmt: true }, undefined, 5]
])('with %j and the taxes %j the item table has %i value columns', (settings, taxes, count) => {
  expect(prepared(settings, { taxes }).tdCount).toBe(count)
})

it.each<[InvoiceSettings, Partial<ReceiptKit>]>([
  [
    { logoFloat: 'center', bodyWidthPerc: 'auto', fontFamily: 'auto' },
    { logoStyle: { float: 'none' }, bodyStyle: { width: 'auto', fontFamily: 'Arial' } }
  ],
  [{ bodyWidthPerc: 0, padding: 0 }, { bodyStyle: { width: 'auto', padding: '0mm' } }],
  [
    { bodyWidthPerc: '72', titleFontSize: '4' },
    { bodyStyle: { width: '72mm' }, titleStyle: { fontSize: '4mm', display: 'none' } }
  ],
  [{ showBorder: true, bodyBorderSize: 0.2 }, { bodyStyle: { border: '0.2mm solid black' } }],
  [{ showBorder: true, bodyBorderSize: 0.2, pageBorder: true }, { bodyStyle: { border: 'none' } }],
  [
    { footSnippetType: 'star', summarySnippetType: 'bold' },
    { footSnippetStyle: { display: 'none' }, summarySnippetStyle: { display: 'inline', fontWeight: 'bold' } }
  ],
  [{ showCustomerInfo: false }, { headCustomerStyle: { color: 'transparent', opacity: 0, width: 'auto' } }],
  [
    { borderType: 'grid', showGSTOnlyAmt: true },
    { midTdStyleForHead: { width: '10%' }, midTrStyle: undefined }
  ],
  [{ borderType: 'grid', showGSTOnlyAmt: true, showGSTOnlyPercent: true }, { midTdStyleForHead: { width: '20%' } }]
] as [InvoiceSettings, Partial<ReceiptKit>][])('lays out by %j', (settings, styles) => {
  // Compares only the styles that a case names; others may be present with any value.
  expect(prepared(settings)).toMatchObject(styles)
})

// Prepares one screen twice: the second receipt has row borders and no total, so the cell style
// and the words of the first must be gone, not merely left unset by the second.
it('leaves nothing of the last receipt on the screen', () => {
  const screen: ShowsSale & Partial<ReceiptKit> = {}
  prepared({ borderType: 'grid' }, { total: 15 }, screen)
  expect([screen.midTdStyle?.padding, screen.amountInWords]).toEqual(['1mm', 'Fifteen '])
  prepared({ borderType: 'row' }, {}, screen)
  expect([screen.midTdStyle, screen.midTrStyle, screen.amountInWords]).toEqual([
    undefined,
    { borderBottom: '1px solid grey' },
    ''
  ])
})

it('adds up the taxes of the sale on the screen, and logs that there is none', () => {
  // Silences the log as well as watching it, since the last call is meant to report an error.
  const log = vi.spyOn(services.loggerSvc, 'error').mockImplementation(() => {})
  expect(prepared({}, { taxes: { CGST: 2.5, SGST: 2.5 } }).getTotalTax()).toBe(5)
  // Has to stand before the next preparation, whose missing sale does log.
  expect(log).not.toHaveBeenCalled()
  expect(prepared().getTotalTax()).toBe(0)
  expect(log).toHaveBeenCalled()
})

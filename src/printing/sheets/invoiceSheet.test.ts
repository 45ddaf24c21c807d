import { expect, it } from 'vitest'
import type { SettingsDocument } from '../../settings/settingsDocument'
import { shopOnPaper } from '../paper/shopOnPaper'
import { quantityToCook } from './sheet'
import type { LabelledValue } from '../receipt/receipt'
import { invoiceSheet, type InvoiceKind, type InvoiceSale } from './invoiceSheet'

const tea = { name: 'Tea', price: 100, quantity: 2, total: 200, discounted_total: 180, discounted_price: 20 }
const SALE: InvoiceSale = {
  cart: [
    {
      ...tea,
      discount: 10,
      itemTaxList: [{ name: 'GST', percent: 5, Amt: 9.5 }],
      serialnumber: 'SN-1',
      imeiNumbers: ['35']
    },
    { ...tea, name: 'Gone', quantity: 0 },
    { ...tea, name: 'Mug', discount: 10, discountBy: 'value' }
  ],
  subtotal: 400,
  discount: 40,
  discounted_subtotal: 360,
  taxes: { CGST: 9, SGST: 9 },
  total: 378,
  payments: [{ payment_type: 'Cash', payment_amount: -500 }],
  amount_change: 122
}

function sheetOf(kind: InvoiceKind, settings: SettingsDocument = {}, sale = SALE) {
  const shop = shopOnPaper({ ...settings, currencySymbol: { value: '₹' }, numberFormat: { decimalDigits: 2 } })
  const { tables, totals, notes } = invoiceSheet({ kind, sale, shop, host: { homeDeliveryTotal: 300 } })
  const texts = (lines: LabelledValue[] = []) => lines.map(({ label, value }) => `${label} ${value}`.trim())
  return {
    rows: tables![0].rows.map(({ cells, details }) => [cells.join(' '), ...texts(details)]),
    totals: texts(totals),
    notes
  }
}

it('an invoice names a discount as it was given, and hides a line of nothing', () => {
  expect(sheetOf('invoice')).toEqual({
    rows: [
      ['Tea ₹100 2 ₹180', 'SN-1', 'IMEI 1: 35', '10 % Discount ₹-20', 'GST tax 5% : ₹9.50'],
      ['Mug ₹100 2 ₹180', 'Discount ₹-20']
    ],
    totals: ['Subtotal: 400', 'Sales Total: ₹378', 'Cash 500', 'Change Due 122'],
    notes: []
  })
})

it('an invoice tells of goods and their way what the receipt tells', () => {
  const shown = { showBatchId: true, showExpiryDate: true, showHSN: true, showShippingInfo: true }
  const shop = shopOnPaper({ invoiceSettings: shown, HSN: { retail: 'HSN' }, appType: 'retail' })
  const sale = {
    cart: [{ ...tea, batchId: 'L7', expiry: '2027-10-05T12:00:00.000Z', hsn: '0902' }, tea],
    ...{ bLocalTax: false, state_name: 'Goa', shippingDetails: { address: '1 Beach Road', pin: '403001' } }
  }
  const { facts, tables } = invoiceSheet({ kind: 'invoice', sale, shop, host: {} })
  expect(facts!.slice(0, 3).map(({ value }) => value)).toEqual(['1 Beach Road', '403001', 'Goa'])
  expect(tables![0].rows.map(({ details }) => details!.map(({ label, value }) => `${label} ${value}`))).toEqual([
    ['Batch Id: L7', 'Expiry Date: 05/10/2027', 'HSN: 0902'],
    []
  ])
})

it('with the discount shown apart, lines show their whole amount; a customer is told the saving', () => {
  const settings = { show_total_discount: true, receipt_show_taxes: true }
  const { rows, totals, notes } = sheetOf('invoice', settings, { ...SALE, customer: 'Meera' })
  expect(rows[0][0]).toBe('Tea ₹100 2 ₹200')
  expect(totals.slice(0, 3)).toEqual(['Subtotal: 400', 'Sale Discount: -40', 'Subtotal 360'])
  expect(notes?.[0]).toBe('Your Total Saving 40')
})

it('a service charge and the rounding stand above the total that they are part of', () => {
  const { totals } = sheetOf('invoice', {}, { ...SALE, charges: { 'Service Charge 5%': 17.8 }, total: 396 })
  expect(totals.slice(1, 4)).toEqual(['Service Charge 5%: 17.80', 'Round Off: 0.20', 'Sales Total: ₹396'])
})

it('a delivery’s receipt has the total from before it was saved, its taxes, and no change', () => {
  const { rows, totals } = sheetOf('deliveryReceipt')
  expect(rows[0][1]).toBe('SN-1')
  expect(totals).toEqual(['CGST: 9', 'SGST: 9', 'Sales Total: ₹300', 'Cash 500'])
  expect(sheetOf('deliveryInvoice').notes).toEqual(['You Save ₹40.00'])
})

it.each([
  [{ quantity: 2 }, '2'],
  [{ quantity: 2, unit: 'Nos' }, '2'],
  [{ quantity: 2, unit: 'Kg' }, '2 Kg'],
  [{ quantity: 0.5, unit: 'Nos' }, '0,5 Nos']
])('the kitchen reads %j as "%s"', (dish, shown) => {
  expect(quantityToCook(dish, shopOnPaper({ decimalPoint: { value: ',' } }))).toBe(shown)
})

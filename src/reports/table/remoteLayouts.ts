/*
 * Lays out the result screens of the remote view: each screen's state leads to the record with the
 * store server's answer and to the chart or table columns drawn from it. Small builders supply the
 * shared defaults, and an entry that differs spreads the built layout and overrides single
 * properties after it. Column objects go from title to field, in the order of the columns, and
 * `parts` turns them into the one or two column sets of a table.
 */
import { cell, parts, TOTAL_FIRST, type ChartKind, type Layout, type Titled } from './layout'

export interface RemoteLayout extends Layout {
  /** The name under which the screen holds the store server's answer. */
  record: `${string}${'Graph' | 'Sum' | 'Det' | 'Inv'}Data`
}

/**
 * The template type lets a misspelt ending fail to compile: 'custGraphData' fits, 'custData' does
 * not.
 */
type Name = RemoteLayout['record']

/**
 * Used as a shorthand property, so the constant's own name is the column title: `{ Count }` is `{
 * Count: 'quantity' }`. Renaming it would change the heading. The discount summary writes `Count:
 * 'count'` because its rows use another field.
 */
const Count = 'quantity'
const GAIN = { Tax: 'tax', Cost: 'cost', Profit: 'profit' }
const SALE = { 'Sale Id': 'saleId', Date: 'sale_date' }
const NOTES = { 'Payment Type': 'paytype', Comments: 'comment' }
const ITEM = { Name: 'name', 'Item Number': 'itemNum', Description: 'description', Count, 'Reorder Level': 'reorder' }

const graph = (record: Name, chart: ChartKind): RemoteLayout => ({
  record,
  chart,
  totals: TOTAL_FIRST,
  band: 'slashed'
})

/**
 * `totals` and `band` are defaults. An override has to stand after the spread, or the default
 * wins.
 */
const table = (record: Name, first: Titled, second?: Titled): RemoteLayout => ({
  record,
  parts: parts(first, second),
  totals: TOTAL_FIRST,
  band: 'subtitle'
})
/**
 * Total stands in the first part here. For categories the parts are Category, Count, Subtotal,
 * Total and then Category, Tax, Cost, Profit, as `parts` repeats the first column.
 */
const ofGoods = (record: Name, name: Titled) =>
  table(record, { ...name, Count, Subtotal: 'subtotal', Total: 'total' }, GAIN)
/**
 * Here Total moves to the second part, which leaves the first with three columns: Customer, Count,
 * Subtotal, then Customer, Total, Tax, Cost, Profit.
 */
const ofPeople = (record: Name, name: Titled) =>
  table(record, { ...name, Count, Subtotal: 'subtotal' }, { Total: 'total', ...GAIN })

const opening = (opens: 'sale' | 'purchase', mark: string, field: string): Titled[string] => ({
  kind: 'code',
  opens,
  // The settings can be left out because both fields used here, `sale_id` and `recId`, are of the
  // kind 'code', which is written without them. A sale_id of 41 becomes '#41'; a row without the
  // field shows the mark alone.
  text: row => mark + cell(field).text(row)
})

// prettier-ignore
export const remoteLayouts = {
  'app.iotCatagoryGraphRep': graph('catGraphData', 'pie'),
  'app.iotCustomerGraphRep': graph('custGraphData', 'bar'),
  'app.iotDiscountGraphRep': graph('custGraphData', 'bar'),
  'app.iotEmployeesGraphRep': graph('catGraphData', 'pie'),
  'app.iotItemsGraphRep': graph('itemGraphData', 'bar'),
  'app.iotPaymentsGraphRep': graph('catGraphData', 'pie'),
  'app.iotSalesGraphRep': graph('salesGraphData', 'line'),
  'app.iotSupplierGraphRep': graph('supGraphData', 'pie'),
  'app.iotTaxGraphRep': graph('supGraphData', 'pie'),

  'app.iotCatagorySumRep': ofGoods('categorySumData', { Category: 'category' }),
  'app.iotCustomerSumRep': ofPeople('customerSumData', { Customer: 'customer' }),
  'app.iotDiscountSumRep': table('discountSumData', { 'Discount %': 'discount', Count: 'count' }),
  'app.iotEmployeeSumRep': ofPeople('employeeSumData', { 'Employye Name': 'employee' }),
  'app.iotItemSumRep': { ...ofGoods('itemSumData', { 'Item Name': 'item' }), band: 'slashed' },
  'app.iotPaymentsSumRep': table('paymentSumData', { 'Payment type': 'payment', Count, 'Payment Amount': 'amount' }),
  'app.iotSaleSumRep': { ...ofGoods('saleSumData', { 'Sale Date': 'date' }), band: 'slashed' },
  'app.iotSuppliersSumRep': ofPeople('supplierSumData', { 'Supplier Name': 'supplier' }),
  'app.iotTaxSumRep': table('taxSumData', { 'Tax %': 'percent', Count, Subtotal: 'subtotal', Total: 'total', Tax: 'tax' }),

  'app.iotSalesDetRep': table('saleDetData',
    { 'S.Id': opening('sale', '#', 'sale_id'), 'S.Date': 'sale_date', Qty: 'quantity', 'Sold By': 'employee', 'Sold to': 'customer', Subtotal: 'sub' },
    { Total: 'total', ...GAIN, 'Pay Type': 'payment_type' }),
  'app.iotRecDetRep': {
    ...table('recDetData',
      { 'Receiving Id': opening('purchase', 'Recv#', 'recId'), Date: 'rec_date', 'Qty.': 'qty', Receiver: 'emp' },
      { Supplier: 'sup', Total: 'tot', 'Pay type': 'paytype', 'Invoice#': 'invNo', Comments: 'comment' }),
    totals: ['Total:']
  },
  'app.iotCustDetRep': {
    ...table('custDetData', { ...SALE, Qty: 'qty', Employee: 'emp', Subtotal: 'sub' }, { Total: 'tot', ...GAIN, ...NOTES }),
    band: 'slashed'
  },
  'app.iotDisDetRep': table('disDetData', { ...SALE, 'Qty.': 'qty', 'Sold To': 'cust' },
    { Subtotal: 'sub', Total: 'tot', Tax: 'tax', 'Pay Type': 'paytype', Comments: 'comment' }),
  'app.iotEmpDetRep': table('empDetData', { ...SALE, Qty: 'qty', Customer: 'cust', Subtotal: 'subtotal' }, { Total: 'total', ...GAIN, ...NOTES }),

  'app.iotLowInvRep': {
    ...table('lowInvData', { ...ITEM, 'Location Id': 'location' }),
    totals: [], empty: 'No item has come down to its reorder level.'
  },
  'app.iotInvSumRep': {
    ...table('invSumData', ITEM, { Location: 'location', 'Cost price': 'cost', 'Unit Price': 'unit', Subtotal: 'subtotal' }),
    totals: ['Total:'], empty: 'The shop has no items in stock.'
  }
} satisfies Record<string, RemoteLayout>

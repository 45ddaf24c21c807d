import {
  captioned,
  longDate,
  parts,
  TAX_FIRST,
  TOTAL_FIRST,
  wholeNumber,
  type ChartKind,
  type Layout,
  type Titled,
  type TotalLabel
} from './layout'

const Qty = wholeNumber('quantity')
const GAIN = { Cost: 'cost', Profit: 'profit' }
const SALE = { 'Sale Id': 'saleId', Date: 'sale_date', Qty: wholeNumber('qty') }
const WITH_GST: TotalLabel[] = ['Subtotal:', 'CGST:', 'SGST:', 'IGST:', 'CESS:', 'Total Tax:', 'Total:']

const graph = (chart: ChartKind): Layout => ({ chart, totals: TOTAL_FIRST, band: 'plain', footer: 'makerAndVersion' })

const summary = (first: Titled, second?: Titled): Layout => ({
  parts: parts(first, second),
  totals: TAX_FIRST,
  band: 'slashed',
  footer: 'makerAndVersion'
})
const ofGoods = (name: Titled) =>
  summary({ ...name, Qty, Subtotal: 'subtotal', Tax: 'tax' }, { Total: 'total', ...GAIN })
const ofPeople = (name: Titled) =>
  summary({ ...name, Qty, Subtotal: 'subtotal' }, { Tax: 'tax', Total: 'total', ...GAIN })

const detailed = (first: Titled, second?: Titled): Layout => ({
  parts: parts(first, second),
  totals: [...WITH_GST, 'Cost:', 'Profit:'],
  band: 'slashed'
})

// prettier-ignore
export const deviceLayouts = {
  'app.repgraph': graph('pie'),
  'app.custrep': graph('bar'),
  'app.itemrep': graph('bar'),
  'app.salerep': graph('line'),
  'app.suprep': graph('pie'),

  'app.catsumrep': ofGoods({ Category: 'category' }),
  'app.custsumrep': { ...ofPeople({ Customer: 'customer' }), totals: TOTAL_FIRST },
  'app.dissumrep': summary({ 'Discount %': 'discount', Qty: wholeNumber('count') }),
  'app.empsumrep': ofPeople({ 'Employye Name': 'employee' }),
  'app.itemsumrep': ofGoods({ 'Item Name': 'item' }),
  'app.paymentsumrep': summary({ 'Payment type': 'payment', Qty, 'Payment Amount': 'amount' }),
  'app.salesumrep': ofGoods({ 'Sale Date': 'date' }),
  'app.suppliersumrep': ofPeople({ 'Supplier Name': 'supplier' }),
  'app.taxsumrep': summary({ 'Tax %': 'percent', Qty, Subtotal: 'subtotal', Tax: 'tax', Total: 'total' }),

  'app.saledetailedrep': detailed({ 'Sale Id': 'sale_id', Date: 'sale_date', Qty, 'Sold By': 'employee', 'Sold to': 'customer',
    Subtotal: 'sub', Tax: 'tax', Total: 'total', ...GAIN, 'Pay Type': 'payment_type' }),
  'app.recdetailedrep': {
    ...detailed({ Id: 'recId', Date: 'rec_date', Qty: SALE.Qty, Receiver: 'emp', Supplier: 'sup', Total: 'tot',
      'Pay type': 'paytype', 'Invoice#': 'invNo', Comments: 'comment' }),
    title: 'Detailed Purchase Report',
    totals: WITH_GST
  },
  'app.custdetailedrep': detailed({ ...SALE, Employee: 'emp', Subtotal: 'sub', Tax: 'tax', Total: 'tot', ...GAIN,
    'Payment Type': 'paytype', Comments: 'comment' }),
  'app.disdetailedrep': {
    ...detailed({ ...SALE, 'Sold To': 'cust' }, { Subtotal: 'sub', Tax: 'tax', Total: 'tot', 'Pay Type': 'paytype', Comments: 'comment' }),
    footer: 'makerAndVersion'
  },
  'app.empdetailedrep': detailed({ ...SALE, Customer: 'cust', Subtotal: 'subtotal', Tax: 'tax', Total: 'total', ...GAIN, 'Payment Type': 'paytype' }),

  // Stock is shown with its decimals, as on the item's card: half a kilo is neither 0 nor 1.
  'app.lowinventory': {
    title: 'Low Inventory',
    parts: parts({ Name: captioned('name', 'Description:', 'description'), Barcode: 'item_number', Qty: 'quantity',
      'Reorder Level': captioned('reorderLevel', 'Location:', 'location') }),
    totals: [], band: 'slashed', footer: 'maker', empty: 'No item has come down to its reorder level.'
  },
  'app.inventorysum': {
    title: 'Inventory summary',
    parts: parts({ Name: 'name', 'Item Numberxx': 'item_number', Description: 'description', Qty: 'quantity', 'Reorder Level': 'reorderLevel' }),
    totals: [], band: 'slashed', footer: 'makerAndVersion', empty: 'The shop has no items in stock.'
  }
} satisfies Record<string, Layout>

export const visitorsLayout: Layout = {
  title: "Visitor's Report",
  parts: parts({
    Name: 'name',
    Phone: 'phone_number',
    Date: longDate('personId'),
    'OTP verified': 'otpVerified',
    Visitors: 'visitors',
    'Spread Medium': 'spreadMedium'
  }),
  totals: [],
  band: 'slashed',
  empty: 'No customer was new in this range.'
}

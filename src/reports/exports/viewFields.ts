/**
 * @unused The columns of each report for files and paper: title to field of the row. The columns on the screen are in
 * `table/deviceLayouts.ts`, and those of the store server's own reports in `table/remoteLayouts.ts`.
 */

const view = (columns: Record<string, string>) => ({ dataHeader: Object.keys(columns), data: Object.values(columns) })

/**
 * The labels in `header` and the fields in `headerVal` belong together by place, as do
 * `dataHeader` and `data`. Add, remove or move an entry in both lists at once, or the totals stand
 * under the wrong labels.
 */
const withTotals = (columns: Record<string, string>) => ({
  ...view(columns),
  header: ['Subtotal', 'Total Discount', 'Tax', 'Total', 'Cost', 'Profit'],
  headerVal: ['subtotal', 'totalDiscount', 'tax', 'total', 'cost', 'profit']
})

/**
 * The groups from here on are spread into the reports, and the order of their keys is the order of
 * the columns. A title that comes twice in one report keeps its first place but takes the later
 * field.
 */
const GAIN = { 'Tax (Rs)': 'tax', 'Cost (Rs)': 'cost', 'Profit (Rs)': 'profit' }
const AMOUNTS = { Quantity: 'quantity', 'Subtotal (Rs)': 'subtotal', 'Total (Rs)': 'total' }
/**
 * Gives Quantity, Subtotal, Total, Tax, Cost, Profit. A report that needs a column between the
 * amounts and the gain spreads the two groups itself, as `items` does for its tax rate.
 */
const MONEY = { ...AMOUNTS, ...GAIN }
/**
 * The same titles read other fields here than in SALE: `saleId` and `qty` against `sale_id` and
 * `quantity`. Choose the group by the names in the report's rows, since the titles don't show the
 * difference.
 */
const SHORT_SALE = { 'Sale Id': 'saleId', Date: 'sale_date', Quantity: 'qty' }
const SALE = {
  'Sale Id': 'sale_id',
  'Sale Date': 'sale_date',
  Quantity: 'quantity',
  'Sold By': 'employee',
  'Sold to': 'customer'
}
const SOLD = { 'Sold Quantity': 'soldQuantity', 'Total Quantity': 'totalQuantity' }
const STOCK = { 'Current Quantity': 'quantity', 'Reorder Level': 'reorderLevel', ...SOLD }
/**
 * Reads `batchId`, while the rows of `stock_expiry` have `batch_id`.
 */
const BATCH = { Name: 'name', 'Batch Id': 'batchId', 'Cost Price': 'costP', 'Current Quantity': 'quantity' }
/**
 * Kept apart because `unique_stock` lengthens only its titles. BATCH and the serial number make
 * five titles for five fields; with the four IMEI titles there are nine titles, still for five
 * fields. The serial number has to stay the last column, so that the IMEI titles follow the field
 * that fills them.
 */
const uniqueStock = view({ ...BATCH, 'Serial Number': 'uniqueDetails' })

// prettier-ignore
export const viewFields = {
  category: withTotals({ Category: 'category', ...MONEY }),
  customers: withTotals({ Customer: 'customer', ...MONEY }),
  discounts: withTotals({ Count: 'count', Discount: 'discount' }),
  emloyees: withTotals({ 'Employee Name': 'employee', ...MONEY }),
  items: withTotals({ 'Item Name': 'item', ...AMOUNTS, 'Item Tax(%)': 'taxP', ...GAIN }),
  itemsByHSN: withTotals({ HSN: 'hsn', ...MONEY }),
  sales: withTotals({ 'Sale Date': 'date', ...MONEY }),
  payments: withTotals({ 'amount (Rs)': 'amount', payment: 'payment', quantity: 'quantity' }),
  taxes: withTotals({ percent: 'percent', quantity: 'quantity', 'subtotal (Rs)': 'subtotal', 'tax (Rs)': 'tax', 'total (Rs)': 'total' }),
  taxesReport: withTotals({ CGST: 'CGST', SGST: 'SGST', IGST: 'IGST', CESS: 'CESS', 'Total Tax': 'Total' }),
  gstbyhsn: withTotals({ 'Sr. No.': 'index', HSN: 'hsn', Description: 'description', UQC: 'uqc', 'Total Quantity': 'quantity',
    'Total Value': 'totalValue', 'Total Taxable Value': 'totalTaxableValue', IGST: 'igst', CGST: 'cgst', SGST: 'sgst', Cess: 'cess' }),

  custDetReport: withTotals({ ...SHORT_SALE, Employee: 'emp', 'Subtotal (Rs)': 'sub', 'Total (Rs)': 'tot', ...GAIN }),
  discountDetReport: withTotals({ ...SHORT_SALE, Customer: 'cust', Subtotal: 'sub', Total: 'tot', Tax: 'tax' }),
  employeeDetReport: withTotals({ ...SHORT_SALE, Customer: 'cust', 'Subtotal (Rs)': 'subtotal', 'Total (Rs)': 'total', ...GAIN }),
  salesDetReport: withTotals({ ...SALE, GSTIN: 'gstin', 'Subtotal (Rs)': 'sub', 'Total (Rs)': 'total', ...GAIN, 'Payment Mode': 'payment_type' }),
  discountDetailedReport: withTotals({ ...SALE, 'Subtotal (Rs)': 'sub', 'Total Discount(Rs)': 'discount', 'Total (Rs)': 'total', 'Tax (Rs)': 'tax' }),
  receivingsDetReport: withTotals({ Id: 'recId', Date: 'rec_date', Quantity: 'qty', Employee: 'emp', Supplier: 'sup', GSTIN: 'gstin',
    'Subtotal (Rs)': 'sub', 'Total (Rs)': 'tot', 'Tax (Rs)': 'tax', 'Invoice#': 'invNo' }),
  outstandingCustomer: withTotals({ 'Sale Id': 'sale_id', 'Date of Sale': 'sale_date', Customer: 'customer', 'Invoice Total': 'total',
    'Sale On Credit': 'sale_on_credit', 'Due Amount': 'due_amount', 'Total Receivable Amount': 'customer_credit', Payments: 'payments' }),
  outstandingSupplier: withTotals({ 'Purchase Id': 'receiving_id', 'Purchase Date': 'receiving_date', Supplier: 'supplier', 'Invoice Total': 'total',
    'Purchase On Credit': 'purchase_on_credit', 'Due Amount': 'amount_due', 'Total Payable Amount': 'supplier_credit', Payments: 'payments' }),

  low_inventory: view({ Name: 'name', Category: 'category', ...STOCK }),
  inventorySumReport: view({ Name: 'name', Category: 'category', ...STOCK }),
  stock_expiry: view({ 'Item name': 'item_name', Category: 'category', 'Batch id': 'batch_id', 'Current Quantity': 'quantity', 'Expiry Date': 'expiry_date' }),
  inventory_check: view({ Name: 'name', Category: 'category', 'Batch Id': 'batchId', ...STOCK }),
  stock_evaluation: view({ ...BATCH, Subtotal: 'totalCost', Tax: 'totalTax', Total: 'totalWithTax', ...SOLD }),
  /** Its last field fills five columns. */
  unique_stock: { ...uniqueStock, dataHeader: [...uniqueStock.dataHeader, 'IMEI 1', 'IMEI 2', 'IMEI 3', 'IMEI 4'] }
}

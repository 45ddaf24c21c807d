/** One row for each transaction. */
import { detailedReport, type Detailed } from './detailedReport'
import { customerRow, discountRow, employeeRow, purchaseRow, saleRow } from './detailedRows'
import type { DetailedReportResult } from './reportRecords'
import { amount, firstAndLastName, type Builder } from './reportRun'

/** What a result says of its columns. The screen has its own titles, in `table/deviceLayouts.ts`. */
const SALE_HEADERS = {
  summary: [
    'Sale ID',
    'Date',
    'Count',
    'Sold By',
    'Sold To',
    'Subtotal',
    'Total',
    'Tax',
    'Cost',
    'Profit',
    'Payment Type',
    'Comments'
  ],
  details: [
    'Name',
    'Category',
    'Serial #',
    'Description',
    'Count',
    'Subtotal',
    'Total',
    'Tax',
    'Cost',
    'Profit',
    'Discount'
  ]
}

/**
 * Also the base of the outstanding reports, which spread it and reuse its headers, so a change
 * here shows up there too.
 */
export const SALES: Detailed = {
  needs: { kind: 'sale', withoutLines: true },
  fixed: { title: 'Detailed Sales Report', headers: SALE_HEADERS, header_width: 8, editable: 'sales' },
  rowsName: 'summ_data',
  listsRejected: true,
  row: saleRow,
  // Profit comes from the unrounded sum. With two decimals, three bills that each made 0.334 total
  // 1.00 here, where their rounded figures would add up to 0.99.
  moreTotals: ({ cost, exactProfit, discount }) => ({ cost, profit: exactProfit, totalDiscount: discount }),
  gst: { title: 'Sale Id', idField: 'sale_id' }
}

/**
 * Without `moreTotals` the totals hold only subtotal, tax, total and the single taxes. `idField`
 * has to name a field that `purchaseRow` makes, since the entries by rate take their id from the
 * finished row.
 */
const PURCHASES: Detailed = {
  needs: { kind: 'purchase', withoutLines: true },
  fixed: {
    title: 'Detailed Receivings Report',
    headers: {
      summary: [
        'Receiving ID',
        'Date',
        'Count',
        'Received By',
        'Supplied by',
        'Total',
        'Payment Type',
        'Invoice #',
        'Comments'
      ],
      details: ['Item Number', 'Name', 'Category', 'Count', 'Total']
    },
    header_width: 11,
    editable: 'receivings',
    details_data: []
  },
  rowsName: 'summary_data',
  listsRejected: true,
  row: purchaseRow,
  gst: { title: 'Purchase Id', idField: 'recId', keepsTaxable: true }
}

/**
 * Sets neither `gst` nor `listsRejected`, so these rows get no tax columns and the result has no
 * `taxPercentFilter`.
 */
const someSales = (title: string, header_width: number, row: Detailed['row']): Detailed => ({
  needs: SALES.needs,
  fixed: { title, headers: SALE_HEADERS, header_width },
  rowsName: 'summary_data',
  row,
  // This profit adds up the rounded figures of the rows, unlike the exact sum in `SALES`.
  moreTotals: ({ cost, profit }) => ({ cost, profit })
})

export const detailedBuilders = {
  salesDetReport: (parameters, source) => detailedReport(SALES, parameters, source),
  recDetReport: (parameters, source) => detailedReport(PURCHASES, parameters, source),

  // Checks the choice and makes the title; no `isListed` is set, so narrowing the bills to this
  // employee is left to the run, which gets the same parameters. Being async, it turns the throw
  // into a rejected promise whose reason is a plain string, not an Error.
  async empDetRep(parameters, source) {
    const { employee } = parameters
    if (!employee?.name) throw 'Please choose an employee.'
    const title = `${firstAndLastName(employee) || employee.name} Report`
    return detailedReport(someSales(title, 50, employeeRow), parameters, source)
  },

  async custDetRep(parameters, source) {
    if (!parameters.selectedCustomer) throw 'Please choose a customer.'
    const customer = source.customer(parameters.selectedCustomer)
    // Empty parts are dropped, so a customer without a company name leaves no stray space in the
    // title.
    const title = [customer?.company_name, firstAndLastName(customer), 'Report'].filter(Boolean).join(' ')
    const report: Detailed = {
      ...someSales(title, 9, customerRow),
      // Replaces the totals from `someSales`: profit is what is left of the summed subtotals after
      // cost, whatever profit the bills noted. A subtotal of 100 and a cost of 70 give 30.
      moreTotals: ({ subtotal, cost }) => ({ cost, profit: subtotal - cost })
    }
    return detailedReport(report, parameters, source)
  },

  /** Only the store server runs this one. */
  disDetRep(parameters, source) {
    const least = amount(parameters.dis)
    // `needs` has to follow the spread to replace the one with `withoutLines`, because `isListed`
    // reads the lines of each bill.
    const report: Detailed = {
      ...someSales('Detailed Discount Report', 9, discountRow),
      needs: { kind: 'sale' },
      // One matching line lists the whole bill with its full amounts. With a least of 10, lines at
      // 5 and 12 percent qualify and lines at 0 and 5 do not. The test for more than 0 keeps
      // undiscounted bills out even when the least is 0.
      isListed: ({ lines }) => lines.some(({ discount_percent: percent = 0 }) => percent > 0 && percent >= least)
    }
    return detailedReport(report, parameters, source)
  }
} satisfies Record<string, Builder<DetailedReportResult>>

/** Reports that the store server works out, and the lists of people that reports are asked about. */
import { payment } from '../documents/transactions'
import { any, fields, isoTime, list, nothing, optional, record, unread, type PromisedCalls } from '../promises'

/** The whole form of the parameter window. Records go as JSON texts. */
const asked = {
  start_date: optional(isoTime),
  end_date: optional(isoTime),
  ...fields(`sale_type Range rangeFormat excel stock item_count rec_type dis export_excel customer emp selectedCustomer
    selectedSupplier employee groupBy OutStanding isDetailRep`)
}

/**
 * One schema object serves the graphs, the summaries and the detailed reports, so a name added or
 * dropped here changes the answers of all three builders.
 */
const totals = record(fields('subtotal total tax cost profit totalDiscount deliveryCharge taxes'))
/**
 * Kept as bare fields, not wrapped in record, because each builder spreads them into its own data
 * record. They are spread first, so a later key of the same name would win.
 */
const head = fields('title subtitle start end export_excel')

/**
 * The names given are added to the five that every graph has: 'tax taxdata' gives val, lab, data,
 * xaxis_label, yaxis_label, tax and taxdata. Without names the template ends in a space, which
 * trim takes off before the list reaches fields.
 */
const graph = (names = '') =>
  record({
    data: record({ ...head, ...fields(`val lab data xaxis_label yaxis_label ${names}`.trim()), summary_data: totals })
  })

/**
 * The two parameters work at different levels: `names` describes one row of data, `more` adds
 * fields beside the rows. For categories, a row has category and the FIGURES, while cat, quant,
 * sub and the rest stand next to headers. As `more` is spread before headers, data and
 * summary_data, it cannot replace those.
 */
const summary = (names: string, more = {}) =>
  record({ data: record({ ...head, ...more, headers: any, data: list(record(fields(names))), summary_data: totals }) })

/** The other columns differ. Where the rows go into tax returns, there is one for each tax of the shop. */
const row = record({ payments: optional(list(payment)) }).catchall(any)

/**
 * The key of the rows is computed, since the sales report has them as summ_data and the other four
 * as summary_data. That name is then taken by rows, so the totals go under overall_summary_data.
 */
const detailed = (rows: 'summ_data' | 'summary_data') =>
  record({
    data: record({
      ...head,
      ...fields('headers header_width editable details_data taxPercentFilter'),
      [rows]: list(row),
      overall_summary_data: totals
    })
  })

/**
 * It has no space at either end, so a name put before it needs its own, as in `category
 * ${FIGURES}`.
 */
const FIGURES = 'quantity subtotal total tax cost profit'

/** Items have no id here. */
const stock = record({
  data: record({
    ...fields('title subtitle summary_data'),
    data: list(
      record(fields('name itemNum description quantity reorder receiving_quantity location cost unit subtotal'))
    )
  })
})

/**
 * One shape for customers, employees and suppliers. Only the wrapping differs: a bare list for
 * customers, a list under Employees or Suppliers for the others.
 */
const person = record(fields('person_id name first_name last_name company_name phone_number email'))

/**
 * Each key is the HTTP method and path, each value the pair of what is asked and what is answered.
 */
export const reports: PromisedCalls = {
  'GET reports/graphicalSummaryCategoriesGraphRestAPI': [asked, graph()],
  'GET reports/graphicalSummaryCustomerGraphRestAPI': [asked, graph()],
  'GET reports/graphicalSummaryDiscountGraphRestAPI': [asked, graph('xaxis_lebel')],
  'GET reports/graphicalSummaryEmployeeGraphRestAPI': [asked, graph()],
  'GET reports/graphicalSummaryItemGraphRestAPI': [asked, graph('items')],
  'GET reports/graphicalSummaryPaymentGraphRestAPI': [asked, graph('paylabels payamount')],
  'GET reports/graphicalSummarySaleGraphRestAPI': [asked, graph()],
  'GET reports/graphicalSummarySupGraphRestAPI': [asked, graph('supdata suplabs')],
  'GET reports/graphicalSummaryTaxGraphRestAPI': [asked, graph('tax taxdata')],

  'GET reports/SummaryCategoryRestAPI': [
    asked,
    summary(`category ${FIGURES}`, fields('cat quant sub total tax cost profit'))
  ],
  'GET reports/SummaryCustomerRestAPI': [asked, summary(`customer ${FIGURES}`)],
  'GET reports/SummaryDiscountRestAPI': [asked, summary('discount count')],
  'GET reports/SummaryEmployeeRestAPI': [asked, summary(`employee ${FIGURES}`)],
  'GET reports/SummaryItemRestAPI': [asked, summary(`item hsn taxes taxP ${FIGURES}`)],
  'GET reports/SummaryPaymentRestAPI': [asked, summary('payment quantity amount')],
  'GET reports/SummarySaleRestAPI': [asked, summary(`date deliveryCharge ${FIGURES}`)],
  'GET reports/SummarySupplierRestAPI': [asked, summary(`supplier ${FIGURES}`)],
  'GET reports/SummaryTaxesRestAPI': [asked, summary('percent quantity subtotal total tax deliveryCharge')],

  'GET reports/DetailedSaleRestAPI': [asked, detailed('summ_data')],
  'GET reports/DetailedRecRestAPI': [asked, detailed('summary_data')],
  'GET reports/DetailedCustRestAPI': [asked, detailed('summary_data')],
  'GET reports/DetailedDisRestAPI': [asked, detailed('summary_data')],
  'GET reports/DetailedEmpRestAPI': [asked, detailed('summary_data')],

  'GET reports/InventorySumRestAPI': [asked, stock],
  'GET reports/LowInventoryRestAPI': [asked, stock],

  'POST reports/getGSTR1Report': [asked, any],
  'POST reports/getGSTR2Report': [asked, any],
  'GET reports/getGSTSummaryByHSN': [asked, any],

  /** Reports that the store server keeps as files. What they are asked by is its own. */
  'GET reports/generateReport': [any, any],
  'GET reports/getAllReports': [nothing, any],
  'GET reports/deleteReport': [any, unread],
  'GET reports/deleteAllReports': [nothing, unread],
  'GET reports/downloadReport': [any, any],

  'GET customers/getCustomersRestApi': [nothing, list(person)],
  'GET employees/getEmployeeRestApi': [nothing, record({ Employees: list(person) })],
  'GET suppliers/getSuppliersRestAPI': [nothing, record({ Suppliers: list(person) })]
}

/** Every report that a menu offers, on the device and in the remote view. */
import type { StateName } from '../../core/screenStates'
import type { ReportDataSvc } from '../reportDataSvc'
import type { ServerReport } from '../reportsServerApis'
import type { deviceLayouts } from './deviceLayouts'
import type { remoteLayouts } from './remoteLayouts'

/** Each shows a part of the parameter window; `lowInw` the range and all filters. */
export const FLAGS = [
  'lowInw',
  'showexcel',
  'showstock_type',
  'showrec_type',
  'showsale_type',
  'showCust',
  'showDis',
  'showEmp'
] as const
/**
 * Derived from the list, so a flag added to `FLAGS` is accepted in the rows below without a second
 * declaration.
 */
export type Flag = (typeof FLAGS)[number]

/**
 * One report with its device side and its remote side together. `key` is written by hand for the
 * device, while the remote key is cut from `remoteState`; `reportOfKey` takes either.
 */
export interface Report {
  key: string
  /**
   * Not unique: 'Sale' stands in the graphical, summary and detailed menus, so an entry alone does
   * not identify a report.
   */
  entry: keyof typeof ENTRIES
  /** The screen's function that runs it, and the store server's call for it. */
  runner: ServerReport
  /** What the device runs. A report without it is asked of the store server, and stands in no menu of the device. */
  method?: Extract<keyof ReportDataSvc, ServerReport | 'CatGraphRep'>
  /**
   * Has to be a key of the device layouts, so a report whose screen has no layout does not
   * compile. Reports may share a state: Customers and Discounts both draw on 'app.custrep', so the
   * state does not tell which report ran.
   */
  state: keyof typeof deviceLayouts
  /**
   * Checked against the remote layouts in the same way, but different for each report, which is
   * what lets it serve as a key.
   */
  remoteState: keyof typeof remoteLayouts
  /**
   * Tested by membership, so the order has no meaning. An empty list is valid, as for Low
   * Inventory.
   */
  flags: Flag[]
}

/**
 * One list of reports serves both views; only the state that opens the menu differs between them.
 */
export interface Menu {
  title: string
  icon: string
  state: StateName
  remoteState: StateName
  reports: Report[]
}

/** The icon of an entry, and its text in the remote view. */
export const ENTRIES = {
  Category: ['category', 'iCategory'],
  Customers: ['people', 'iCustomers'],
  Discounts: ['percent', 'iDiscounts'],
  Employees: ['badge', 'iEmployees'],
  Items: ['sell', 'iItems'],
  Payments: ['payments', 'iPayments'],
  Sale: ['shopping_cart', 'iSales'],
  Suppliers: ['factory', 'iSuppliers'],
  Taxes: ['account_balance', 'iTaxes'],
  Purchases: ['local_shipping', 'iReceivings'],
  'Low Inventory': ['trending_down', 'iLow Inventory'],
  'Inventory summary': ['inventory_2', 'iInventory summary']
} as const

/**
 * The graphical reports all hold this same array, not copies of it. Changing it through one report
 * would change the others, so treat it as constant.
 */
const GRAPH: Flag[] = ['lowInw', 'showsale_type']
/**
 * The flags of a graph and the one for Excel, in an array of its own. The detailed Discounts
 * report builds on this one, while the other detailed reports on sales build on `GRAPH`.
 */
const SUMMARY: Flag[] = [...GRAPH, 'showexcel']

/**
 * One line of the tables below, by position. The order has to match the destructuring in
 * `reports`. The compiler checks the cells against their types, but `key` is a plain string, so a
 * wrong text there goes unnoticed until `reportOfKey` fails to find it.
 */
type Row = [
  Report['entry'],
  key: string,
  Report['runner'],
  Report['method'],
  Report['state'],
  Report['remoteState'],
  Flag[]
]

/**
 * Gives the positional cells their names. A row without a device method still gets the property
 * `method`, with the value undefined, so test its value and not whether the property exists.
 */
const reports = (...rows: Row[]): Report[] =>
  rows.map(([entry, key, runner, method, state, remoteState, flags]) => ({
    entry,
    key,
    runner,
    method,
    state,
    remoteState,
    flags
  }))

/**
 * Gives undefined a readable name in the column of methods. The rows that use it are Suppliers
 * among the graphs and the summaries, and Discounts among the detailed reports.
 */
const SERVER_ONLY = undefined

// prettier-ignore
export const MENUS: Menu[] = [
  {
    title: 'Graphical Reports', icon: 'pie_chart', state: 'app.graphicalrep', remoteState: 'app.iotGraphicalReports',
    reports: reports(
      ['Category',  'categoryReport', 'plotGraph',   'CatGraphRep', 'app.repgraph', 'app.iotCatagoryGraphRep',  GRAPH],
      ['Customers', 'customerReport', 'CustomerRep', 'CustomerRep', 'app.custrep',  'app.iotCustomerGraphRep',  GRAPH],
      ['Discounts', 'discountReport', 'DiscountRep', 'DiscountRep', 'app.custrep',  'app.iotDiscountGraphRep',  GRAPH],
      ['Employees', 'employeeReport', 'EmployeeRep', 'EmployeeRep', 'app.repgraph', 'app.iotEmployeesGraphRep', GRAPH],
      ['Items',     'itemsReport',    'ItemRep',     'ItemRep',     'app.itemrep',  'app.iotItemsGraphRep',     GRAPH],
      ['Payments',  'paymentsReport', 'PaymentRep',  'PaymentRep',  'app.repgraph', 'app.iotPaymentsGraphRep',  GRAPH],
      ['Sale',      'salesReport',    'SaleRep',     'SaleRep',     'app.salerep',  'app.iotSalesGraphRep',     GRAPH],
      ['Suppliers', 'supplierReport', 'SupRep',      SERVER_ONLY,   'app.suprep',   'app.iotSupplierGraphRep',  GRAPH],
      ['Taxes',     'taxReport',      'TaxRep',      'TaxRep',      'app.suprep',   'app.iotTaxGraphRep',       GRAPH]
    )
  },
  {
    title: 'Summary Reports', icon: 'functions', state: 'app.summaryrep', remoteState: 'app.iotSummaryReports',
    reports: reports(
      ['Category',  'categorySumReport', 'CatSumRep',     'CatSumRep',     'app.catsumrep',      'app.iotCatagorySumRep',  SUMMARY],
      ['Customers', 'customerSumReport', 'CustSumRep',    'CustSumRep',    'app.custsumrep',     'app.iotCustomerSumRep',  SUMMARY],
      ['Discounts', 'discountSumReport', 'DisSumRep',     'DisSumRep',     'app.dissumrep',      'app.iotDiscountSumRep',  SUMMARY],
      ['Employees', 'employeeSumReport', 'EmpSumRep',     'EmpSumRep',     'app.empsumrep',      'app.iotEmployeeSumRep',  SUMMARY],
      ['Items',     'itemsSumReport',    'ItemSumRep',    'ItemSumRep',    'app.itemsumrep',     'app.iotItemSumRep',      SUMMARY],
      ['Payments',  'paymentSumReport',  'PaymentSumRep', 'PaymentSumRep', 'app.paymentsumrep',  'app.iotPaymentsSumRep',  SUMMARY],
      ['Sale',      'salesSumReport',    'SaleSumRep',    'SaleSumRep',    'app.salesumrep',     'app.iotSaleSumRep',      SUMMARY],
      ['Suppliers', 'supSumReport',      'SupSumRep',     SERVER_ONLY,     'app.suppliersumrep', 'app.iotSuppliersSumRep', SUMMARY],
      ['Taxes',     'taxSumReport',      'TaxSumRep',     'TaxSumRep',     'app.taxsumrep',      'app.iotTaxSumRep',       SUMMARY]
    )
  },
  {
    title: 'Detailed Reports', icon: 'list_alt', state: 'app.detailedrep', remoteState: 'app.iotDetailedReports',
    reports: reports(
      ['Sale',      'salesDetReport',      'SaleDetRep', 'SaleDetRep', 'app.saledetailedrep', 'app.iotSalesDetRep', [...GRAPH, 'showstock_type']],
      ['Purchases', 'receivingsDetReport', 'RecDetRep',  'RecDetRep',  'app.recdetailedrep',  'app.iotRecDetRep',   ['lowInw', 'showrec_type', 'showstock_type']],
      ['Customers', 'custDetReport',       'CustDetRep', 'CustDetRep', 'app.custdetailedrep', 'app.iotCustDetRep',  [...GRAPH, 'showCust']],
      ['Discounts', 'discountDetReport',   'DisDetRep',  SERVER_ONLY,  'app.disdetailedrep',  'app.iotDisDetRep',   [...SUMMARY, 'showDis']],
      ['Employees', 'employeeDetReport',   'EmpDetRep',  'EmpDetRep',  'app.empdetailedrep',  'app.iotEmpDetRep',   [...GRAPH, 'showEmp']]
    )
  },
  {
    title: 'Inventory Reports', icon: 'inventory_2', state: 'app.inventoryrep', remoteState: 'app.iotInventoryReports',
    reports: reports(
      ['Low Inventory',     'lowInvReport',       'LowInventoryRep', 'LowInventoryRep', 'app.lowinventory', 'app.iotLowInvRep', []],
      ['Inventory summary', 'inventorySumReport', 'InventorySumRep', 'InventorySumRep', 'app.inventorysum', 'app.iotInvSumRep', ['showstock_type']]
    )
  }
]

/**
 * All reports in the order of the menus. These are the same objects as in `MENUS`, so they can be
 * compared by identity.
 */
export const REPORTS = MENUS.flatMap(menu => menu.reports)

/**
 * False only for the two inventory reports, whose flags do not include 'lowInw'.
 */
export const hasPeriod = ({ flags }: Report) => flags.includes('lowInw')

/** The remote view's keys are the names of its result screens. */
export const remoteKey = ({ remoteState }: Report) => remoteState.slice('app.'.length)

/**
 * Finds a report by its device key or its remote key: 'salesReport' and 'iotSalesGraphRep' lead to
 * the same one. The full state 'app.iotSalesGraphRep' matches neither and throws.
 */
export function reportOfKey(key: string): Report {
  // The first match in menu order wins, so a key must not repeat another report's key in either
  // naming.
  const report = REPORTS.find(report => report.key === key || remoteKey(report) === key)
  // Throws rather than returning undefined, so callers can use the result without a check.
  if (!report) throw new Error(`There is no report "${key}"`)
  return report
}

/** Reports that the store server works out, its lists of people, and the edit of a stored transaction's header. */
import { asBill } from '../common/billTexts'
import type { EditedHeader, EditedSale, EditEmployee, ListedName } from '../bills/saleEditHost'
import { call, refusalOr, restClient, type RestCall, type RestClient } from '../common/restClient'
import type { Services } from '../core/services'
import { datePresets, type DatePreset } from '../transactions/datePresets'
import type {
  DetailedReportResult as Detailed,
  GraphReportResult as Graph,
  ServerStockResult as Stock,
  SummaryReportResult as Summary,
  SupplierGraphResult
} from './builders/reportRecords'

/**
 * Turns tables of call descriptions into methods that ask the store server. `restClient` makes a
 * function from an entry, and the three tables differ in what happens to the answer: reports are
 * cut down to their `data`, employee and supplier lists to the field that holds them, and the
 * remaining calls hand the answer on whole. The public types are derived from the same tables, so
 * a new report or plain call needs just its entry.
 */
type Id = number | string

/**
 * What the purchase window edits. The id is `receiving_id` here, while the calls that read and
 * save a purchase send it as `recv_id`.
 */
export interface EditedPurchase extends EditedHeader {
  receiving_id: Id
  receiving_time?: string
  supplier_id?: Id
}

/**
 * `Person` is merged in beside the employees and the header, since a sale brings
 * `selected_customer` and a purchase `selected_supplier`.
 */
type EditData<Info, Person> = { data: { employees: EditEmployee[]; my_info: Info } & Person }

/**
 * `name` is no part of the address; it goes to `refusalOr` for the case that the call fails.
 */
const get = <Sent, Answer>(key: string, name: string) => call<Sent, Answer>('GET', key, { fails: refusalOr(name) })
/** The store server changes stored bills by GET. */
const change = <Sent>(key: string, name: string) =>
  call<Sent, { message: string }>('GET', key, { fails: refusalOr(name), writes: true, ...asBill })
/**
 * Builds the address from the key: "SummaryCategory" becomes "reports/SummaryCategoryRestAPI". The
 * ending is "RestAPI", while several other calls end in "RestApi", so those can't be made with
 * this helper.
 */
const report = <Result>(key: string, name: string) => get<object, { data: Result }>(`reports/${key}RestAPI`, name)
/**
 * Both returns share one failure name, so that name does not tell which of them failed.
 */
const gstReturn = (key: string) =>
  call<object, unknown>('POST', key, { fails: refusalOr('getGST1Report/getGST2Report api') })

/**
 * The keys become method names. They mostly match the names of the reports worked out on the
 * device, but the category graph is `plotGraph` here and `CatGraphRep` there.
 */
const reportCalls = {
  plotGraph: report<Graph>('graphicalSummaryCategoriesGraph', 'plotGraph'),
  CustomerRep: report<Graph>('graphicalSummaryCustomerGraph', 'ploting CustomerReport'),
  DiscountRep: report<Graph>('graphicalSummaryDiscountGraph', 'ploting DiscountRep'),
  EmployeeRep: report<Graph>('graphicalSummaryEmployeeGraph', 'ploting EmployeeRep'),
  ItemRep: report<Graph>('graphicalSummaryItemGraph', 'ploting ItemRep'),
  PaymentRep: report<Graph>('graphicalSummaryPaymentGraph', 'ploting PaymentRep'),
  SaleRep: report<Graph>('graphicalSummarySaleGraph', 'ploting SaleRep'),
  SupRep: report<SupplierGraphResult>('graphicalSummarySupGraph', 'ploting SupRep'),
  TaxRep: report<Graph>('graphicalSummaryTaxGraph', 'ploting TaxRep'),

  CatSumRep: report<Summary>('SummaryCategory', 'ploting CatSumRep'),
  CustSumRep: report<Summary>('SummaryCustomer', 'ploting CustSumRep'),
  DisSumRep: report<Summary>('SummaryDiscount', 'ploting DisSumRep'),
  EmpSumRep: report<Summary>('SummaryEmployee', 'ploting EmpSumRep'),
  ItemSumRep: report<Summary>('SummaryItem', 'ploting ItemSumRep'),
  PaymentSumRep: report<Summary>('SummaryPayment', 'ploting PaymentSumRep'),
  SaleSumRep: report<Summary>('SummarySale', 'ploting SaleSumRep'),
  SupSumRep: report<Summary>('SummarySupplier', 'ploting SupSumRep'),
  TaxSumRep: report<Summary>('SummaryTaxes', 'ploting TaxSumRep'),

  SaleDetRep: report<Detailed>('DetailedSale', 'ploting SaleDetRep'),
  RecDetRep: report<Detailed>('DetailedRec', 'ploting RecDetRep'),
  CustDetRep: report<Detailed>('DetailedCust', 'ploting CustDetRep'),
  DisDetRep: report<Detailed>('DetailedDis', 'ploting DisDetRep'),
  EmpDetRep: report<Detailed>('DetailedEmp', 'ploting EmpDetRep'),

  LowInventoryRep: report<Stock>('LowInventory', 'ploting LowInventoryRep'),
  InventorySumRep: report<Stock>('InventorySum', 'ploting InventorySumRep')
}

/**
 * Kept apart from `calls` because the public methods of the same names return the bare list, not
 * this wrapped answer.
 */
const listCalls = {
  getEmployeeApi: get<void, { Employees: ListedName[] }>('employees/getEmployeeRestApi', 'getEmployeeApi'),
  getSuppliersApi: get<void, { Suppliers: ListedName[] }>('suppliers/getSuppliersRestAPI', 'getSuppliersError')
}

/**
 * These reach the caller with the answer as it came. So the customers arrive as a bare list, while
 * the two edit reads still carry their `data`, which the caller has to take off.
 */
const calls = {
  getCustomersApi: get<void, ListedName[]>('customers/getCustomersRestApi', 'getCustomersApi'),

  getSaleEditApi: get<{ saleid: Id }, EditData<EditedSale, { selected_customer: unknown }>>(
    'sales/getEditRestApi',
    'getSaleEditApi'
  ),
  getRecvEditApi: get<{ recv_id: Id }, EditData<EditedPurchase, { selected_supplier: unknown }>>(
    'receivings/getEditRestApi',
    'getRecvEditApi'
  ),
  saveEditSalesApi: change<object>('sales/saveEditSalesRestApi', 'saveEditSalesApi'),
  saveEditRecvApi: change<object>('receivings/saveRecvEditRestApi', 'saveEditRecvApi'),
  deleteSalesApi: change<EditedSale>('sales/deleteSaleRestApi', 'deleteSalesApi'),
  deleteRecvApi: change<EditedPurchase>('receivings/deleteRecvRestApi', 'deleteRecvApi'),

  getGstr1ReportApi: gstReturn('reports/getGSTR1Report'),
  getGstr2ReportApi: gstReturn('reports/getGSTR2Report'),
  getGstSummaryByHSNReportApi: get<object, unknown>('reports/getGSTSummaryByHSN', 'getGstSUmmaryBYHSNReportApi')
}

/**
 * Reads the result type back out of a call: for `SupRep` it gives `SupplierGraphResult`. A call
 * whose answer has no `data` gives never.
 */
type DataOf<Call> = Call extends RestCall<object, { data: infer Result }> ? Result : never

export type ServerReport = keyof typeof reportCalls
/**
 * Promises the inner result, in step with the `.data` that the factory takes off at run time.
 */
export type ServerReports = {
  [Name in ServerReport]: (parameters: object) => Promise<DataOf<(typeof reportCalls)[Name]>>
}

/**
 * `listCalls` is left out of the extended types, as its raw answers differ from what the two list
 * methods below return.
 */
export interface ReportsServerApis extends ServerReports, RestClient<typeof calls> {
  /** Asks no server. */
  getDateRangeApi(): Promise<{ date_range: DatePreset[] }>
  getEmployeeApi(): Promise<ListedName[]>
  getSuppliersApi(): Promise<ListedName[]>
}

export function reportsServerApis(services: Services): ReportsServerApis {
  const lists = restClient(services, listCalls)
  // Wraps the report calls so that callers get the inner `data`. A rejected call passes through
  // unchanged.
  const reports = Object.entries(restClient(services, reportCalls)).map(([name, ask]) => [
    name,
    async (parameters: object) => (await ask(parameters)).data
  ])
  // Building from entries loses the link between a name and its result type; the cast puts it
  // back, so the compiler does not check it.
  return {
    ...(Object.fromEntries(reports) as ServerReports),
    ...restClient(services, calls),
    // Worked out at the moment of the call, and async so that it is awaited like the server calls.
    getDateRangeApi: async () => ({ date_range: datePresets() }),
    getEmployeeApi: async () => (await lists.getEmployeeApi()).Employees,
    getSuppliersApi: async () => (await lists.getSuppliersApi()).Suppliers
  }
}

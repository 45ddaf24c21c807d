/** The one way from the report screens to the reports that the device works out. */
import type { ReportKit } from '../bills/reportKit'
import type { Services } from '../core/services'
import { databaseForFigures } from '../transactions/databaseChoice'
import { detailedBuilders as detailed } from './builders/detailedBuilders'
import { graphBuilders as graphs } from './builders/graphBuilders'
import { outstandingBuilders } from './builders/outstandingBuilders'
import type { DetailedReportResult, RepoStruct } from './builders/reportRecords'
import type { Builder } from './builders/reportRun'
import { salesHistory } from './builders/salesHistory'
import { summaryBuilders as summaries } from './builders/summaryBuilders'
import { VISITORS, visitorsList, type VisitorReportRow } from './builders/visitors'
import { deviceSource, type RunWatch } from './deviceSource'
import * as exportRows from './exports/exportRows'
import { viewFields } from './exports/viewFields'
import type { StockExpiryRep } from './stock/batchLists'
import type { InventoryRep } from './stock/inventoryRep'

/**
 * Gives the screens one object whose methods run reports by name. A name in this table leads to a
 * builder, which `onDevice` wraps: a call first waits for lists still on their way, then runs the
 * builder on a new device source. Stock reports go to the stock services instead, past that
 * wrapper. Building the service also points the four readers at the database chooser and has the
 * open report in `appState.report` dropped at three events.
 */
const BUILDERS = {
  SaleRep: graphs.salesGraphRep,
  CatGraphRep: graphs.catGraphRep,
  CustomerRep: graphs.custGraphRep,
  EmployeeRep: graphs.empGraphRep,
  DiscountRep: graphs.disGraphRep,
  ItemRep: graphs.itemsGraphRep,
  PaymentRep: graphs.paymentsGraphRep,
  TaxRep: graphs.taxesGraphRep,
  SaleSumRep: summaries.salesSumRep,
  CatSumRep: summaries.catSummRep,
  CustSumRep: summaries.custSumRep,
  EmpSumRep: summaries.empSumRep,
  DisSumRep: summaries.disSumRep,
  ItemSumRep: summaries.itemsSumRep,
  PaymentSumRep: summaries.paymentsSumRep,
  TaxSumRep: summaries.taxesSumRep,
  PurTaxSumRep: summaries.purTaxesSumRep,
  SaleDetRep: detailed.salesDetReport,
  RecDetRep: detailed.recDetReport,
  EmpDetRep: detailed.empDetRep,
  salesHistory
}

/**
 * A type that is not a key here finds no builder, and `OutStandingDetRep` then gives undefined.
 */
const OUTSTANDING = new Map([
  ['customer', outstandingBuilders.salesOutReport],
  ['supplier', outstandingBuilders.recOutReport]
])

type Report<Result> = (parameters: RepoStruct, watch?: RunWatch) => Promise<Result>
/**
 * Takes names and results from the table, so an entry added to `BUILDERS` becomes a typed method
 * of the service with no further change.
 */
type BuiltReports = { [Name in keyof typeof BUILDERS]: Report<Awaited<ReturnType<(typeof BUILDERS)[Name]>>> }
type StockReport = (parameters?: RepoStruct, watch?: RunWatch) => ReturnType<InventoryRep['getInvRep']>
type ExportRows = typeof exportRows

/** More reports than the menus offer: those stand in `table/reportTable.ts`. */
export interface ReportDataSvc extends BuiltReports, ExportRows, ReportKit {
  /** Decides which copy of the shop's data all later reports read. */
  setDatabase(): Promise<void>
  /** One customer's sales; with the type "otpVerified" the period's new customers. */
  CustDetRep: Report<DetailedReportResult | VisitorReportRow[]>
  /** @unused `type` is "customer" or "supplier". */
  OutStandingDetRep(parameters: RepoStruct, type: string): Promise<DetailedReportResult> | undefined
  /** @unused */
  getGSTSummaryByHSN(parameters: RepoStruct): Promise<unknown>
  InventorySumRep: StockReport
  LowInventoryRep: StockReport
  /**
   * These three are handed on as bare functions. Called through this service they get it as
   * `this`, not the stock service they come from.
   */
  inventoryStockRep: InventoryRep['getInvCheckRep']
  stockEvaluationRep: InventoryRep['getStockEvalRep']
  stockExpiryRep: StockExpiryRep['getExpiredStock']
  viewFields: typeof viewFields
}

/** The next user may have no right to see it, and a year's rows take much memory. */
const ENDS_OF_A_RESULT = ['appLogOut', 'employeeLogginSuccess', 'pouchSvcClosed'] as const

/**
 * `reportKit`, `stockExpiryRep` and the readers must be on `services` by now, since their members
 * are read while this object is built.
 */
export function reportDataSvc(services: Services): ReportDataSvc {
  const { appEvents, appState, inventoryRep } = services

  async function setDatabase(): Promise<void> {
    const { recQuerySvc, saleRecvHelper, salesQuerySvc } = services
    // The readers get a function, not a database, so the choice falls when a reader calls it.
    for (const reader of [salesQuerySvc, recQuerySvc, inventoryRep, saleRecvHelper])
      reader.setDB(() => databaseForFigures(services))
  }

  const onDevice =
    <Result>(builder: Builder<Result>): Report<Result> =>
    async (parameters, watch) => {
      // Looked up when a report runs, not when the service is built.
      const { pouchPreChangesHelper: lists } = services
      // Right after a login the settings are not there yet, and figures would be rounded in another way.
      if (lists.areListsComing()) await lists.untilListsAreWhole(watch?.signal, 'coredb')
      // Made anew for a run and after the wait; if the wait rejects, the builder never starts.
      return builder(parameters, deviceSource(services, watch))
    }
  const built = Object.entries<Builder<unknown>>(BUILDERS).map(([name, builder]) => [name, onDevice(builder)])

  // Has no await inside, so the readers have their chooser before this service is returned.
  void setDatabase()
  for (const event of ENDS_OF_A_RESULT) appEvents.on(event, () => void (appState.report = undefined))

  return {
    ...(Object.fromEntries(built) as BuiltReports),
    ...exportRows,
    viewFields,
    setDatabase,
    reportCommonFunction: services.reportKit.reportCommonFunction,
    async CustDetRep(parameters, watch) {
      // Other sale types take the same way as the table's reports, wait included.
      if (parameters.sale_type !== VISITORS) return onDevice(detailed.custDetRep)(parameters, watch)
      // Visitors come from the customer list in memory, not from a device source, so this branch
      // does its own wait before reading it.
      await services.pouchPreChangesHelper.untilListsAreWhole(watch?.signal)
      return visitorsList(parameters, services.customerDataSvc.getAllCustomers(), appState.mergedConfigurationsData)
    },
    // For an unknown type the result is plain undefined, not a promise, so `.then` on it would
    // throw.
    OutStandingDetRep: (parameters, type) => OUTSTANDING.get(type)?.(parameters, deviceSource(services)),
    getGSTSummaryByHSN: parameters => services.reportsServerApis.getGstSummaryByHSNReportApi(parameters),
    // The parameters are taken and ignored, so a screen can call it like the other reports. The
    // flag alone separates this one from the low stock report below.
    InventorySumRep: (_parameters, watch) => inventoryRep.getInvRep(false, watch),
    LowInventoryRep: (_parameters, watch) => inventoryRep.getInvRep(true, watch),
    inventoryStockRep: inventoryRep.getInvCheckRep,
    stockEvaluationRep: inventoryRep.getStockEvalRep,
    stockExpiryRep: services.stockExpiryRep.getExpiredStock
  }
}

/** Every report screen of the device: the home, the four menus and the results. */
import { computed } from 'vue'
import type { ReportMailer } from '../bills/emailReport'
import type { ReportKitScreen } from '../bills/reportKit'
import type { ListedName } from '../bills/saleEditHost'
import type { Services } from '../core/services'
import type { ServerReport } from './reportsServerApis'
import { CUSTOMER_TYPES, firstParameters, PURCHASE_TYPES, SALE_TYPES, type SharedParameters } from './screen/choices'
import { installEditWindows, type EditWindows } from './screen/editWindows'
import { installReportExports, type ReportExports } from './screen/reportExports'
import { installReportPages, type ReportPages } from './screen/reportPages'
import { reportRunner } from './screen/reportRunner'
import { ENTRIES, hasPeriod, reportOfKey, REPORTS, type Report } from './table/reportTable'

/** What the parameter window edits. */
export interface ReportForm extends SharedParameters {
  /** The dates are those of `Range`, not the typed ones. */
  rangeFormat: boolean
  emp?: ListedName
}

type Runners = Record<ServerReport, (form?: ReportForm) => Promise<void>>

export interface ReportsScreen extends ReportPages, ReportKitScreen, EditWindows, ReportExports, Runners {
  RepoStruct: ReportForm
  /** What the window offers as the type of its report. */
  reportTypes: typeof SALE_TYPES
  readonly isOfVisitors: boolean
  /** "Select Date Range" begins with the first preset each time. */
  dateFormatChange(isPreset: boolean): void
  /** Runs the report that the window was opened for. */
  getThisReport(form: ReportForm): Promise<void>
  /** @unused */
  placeOrder(): void
}

export function ReportsCntrlr(screen: ReportsScreen, services: Services): void {
  const { appState, customerDataSvc, employeeDataSvc, navHandler, reportDataSvc } = services
  const { currentState } = appState
  const ownReport = () => (appState.report?.state === currentState ? appState.report : undefined)
  const thisScope = {} as ReportMailer

  function prepare({ flags }: Report): void {
    const form = screen.RepoStruct
    screen.reportTypes = flags.includes('showrec_type')
      ? PURCHASE_TYPES
      : flags.includes('showCust')
        ? CUSTOMER_TYPES
        : SALE_TYPES
    // The type of another report would mean "all" here, and must be shown as that.
    if (!screen.reportTypes.some(({ value }) => value === form.sale_type)) form.sale_type = 'all'
    screen.dateFormatChange(true)
  }

  reportDataSvc.reportCommonFunction(screen, thisScope)
  installReportPages(screen, services, {
    state: 'state',
    parameterTemplate: 'Reports/reportInputParams',
    prepare,
    entryOf: report =>
      report.method && {
        text: report.entry,
        icon: ENTRIES[report.entry][0],
        open: () => (hasPeriod(report) ? screen.openReportInputModal(report.key) : screen[report.runner]())
      }
  })
  const runner = reportRunner(screen, services)
  installReportExports(screen, services, thisScope)
  installEditWindows(screen, services, kind => {
    const parameters = appState.report?.detailRepInps
    const report = reportOfKey(kind === 'sale' ? 'salesDetReport' : 'receivingsDetReport')
    return parameters && runner.runOnServer(report, parameters)
  })

  for (const report of REPORTS) screen[report.runner] = form => runner.run(report, form)
  const members: Partial<ReportsScreen> = {
    RepoStruct: { ...firstParameters(), rangeFormat: true },
    customersList: customerDataSvc.getAllCustomers(),
    EmployeeList: employeeDataSvc.getAllEmployees(),
    dateFormatChange(rangeFormat) {
      Object.assign(screen.RepoStruct, { rangeFormat, Range: screen.DateRange[0].date })
    },
    getThisReport(form) {
      screen.closeReportInputModal()
      return screen[reportOfKey(screen.whichReport ?? '').runner](form)
    },
    placeOrder: () => navHandler.push('app.ItemstoBordered')
  }
  Object.assign(screen, members, {
    report: computed(() => ownReport()?.shown),
    isOfVisitors: computed(() => Boolean(ownReport()?.isOfVisitors))
  })
}

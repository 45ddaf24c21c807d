/** Runs a report of the device's menus, and opens its result. */
import { markRaw, onScopeDispose } from 'vue'
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import { datesOfPreset } from '../../transactions/datePresets'
import { boundsOf } from '../../transactions/reportDates'
import type { RepoStruct } from '../builders/reportRecords'
import type { RunWatch } from '../deviceSource'
import type { ReportForm, ReportsScreen } from '../ReportsCntrlr'
import { deviceLayouts, visitorsLayout } from '../table/deviceLayouts'
import type { Report } from '../table/reportTable'
import { shownReport, type AnyResult, type ShownReport } from './shownReport'

declare module '../../bills/emailReport' {
  interface LastReport {
    /** The one screen that shows it. */
    state: StateName
    shown: ShownReport
    isOfVisitors: boolean
    /** Both outlast later reports: of the last detailed sales or purchases, and the name for a mail's file. */
    detailRepInps?: RepoStruct
    fileName?: string
  }
}

export interface ReportRunner {
  run(report: Report, form?: ReportForm): Promise<void>
  /** Asks the store server, which knows of a change before the device does. */
  runOnServer(report: Report, parameters: RepoStruct): Promise<void>
}

type Result = AnyResult | object[]

export function reportRunner(screen: ReportsScreen, services: Services): ReportRunner {
  const { appState, GOBACK, reportDataSvc, reportsServerApis } = services
  let endRun = () => {}
  onScopeDispose(() => endRun())

  /** Back, another run and leaving the screen each end it; what it brings after that is dropped. */
  async function watched(report: Report, parameters: RepoStruct, work: (watch: RunWatch) => Promise<Result>) {
    endRun()
    const stop = new AbortController()
    const { signal } = stop
    const releaseBack = GOBACK.closeFirst(() => endRun())
    endRun = () => {
      stop.abort()
      releaseBack()
      screen.progress = undefined
    }
    screen.progress = 0
    try {
      const onProgress = (done: number) => void (signal.aborted || (screen.progress = Math.floor(done * 100)))
      const result = await work({ signal, onProgress })
      if (!signal.aborted) show(services, report, parameters, result)
    } catch (error) {
      if (signal.aborted) return
      services.loggerSvc.error(`${report.key} Failed: ${String(error)}`)
      screen.handleError(error)
    }
    if (!signal.aborted) endRun()
  }

  const runner: ReportRunner = {
    run(report, form) {
      const { method } = report
      const parameters = form ? parametersOf(report, form) : {}
      if (!method) return runner.runOnServer(report, parameters)
      return watched(report, parameters, async watch => {
        await reportDataSvc.setDatabase()
        return reportDataSvc[method](parameters, watch)
      })
    },
    runOnServer(report, parameters) {
      const sent = { ...parameters, ...boundsOf(parameters, appState.mergedConfigurationsData) }
      return watched(report, parameters, () => reportsServerApis[report.runner](sent))
    }
  }
  return runner
}

/** A copy, with the person only where the report asks for one: the form keeps what was picked for another. */
function parametersOf({ flags }: Report, { emp, customer, Range, ...form }: ReportForm): RepoStruct {
  const { name, first_name, last_name } = emp ?? {}
  return {
    ...form,
    // Fields for dates give midnight, but mean the day.
    ...(form.rangeFormat && Range ? { Range, ...datesOfPreset(Range) } : boundsOf(form)),
    ...(flags.includes('showCust') && { selectedCustomer: customer }),
    ...(flags.includes('showEmp') && { employee: { name, first_name, last_name } })
  }
}

function show(services: Services, { state, runner }: Report, parameters: RepoStruct, given: Result): void {
  const { appState, computeUtils, navHandler } = services
  const [start, end] = [parameters.start_date, parameters.end_date].map(computeUtils.getFormattedDateForReportDisplay)
  const isOfVisitors = Array.isArray(given)
  const result = isOfVisitors ? { data: given, start, end } : given
  const shown = shownReport(
    isOfVisitors ? visitorsLayout : deviceLayouts[state],
    result,
    appState.mergedConfigurationsData
  )
  const { detailRepInps, fileName } = appState.report ?? {}
  appState.report = markRaw({
    state,
    shown,
    isOfVisitors,
    title: shown.title,
    start,
    end,
    detailRepInps: runner === 'SaleDetRep' || runner === 'RecDetRep' ? parameters : detailRepInps,
    fileName: runner === 'RecDetRep' ? 'Purchase_Detailed_Report.csv' : fileName
  })
  if (appState.currentState !== state) navHandler.push(state)
}

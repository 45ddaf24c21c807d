/** The report screens of the remote view. Each result screen asks the store server itself. */
import { computed, markRaw } from 'vue'
import type { Services } from '../../core/services'
import { datesOfPreset } from '../../transactions/datePresets'
import { boundsOf } from '../../transactions/reportDates'
import { firstParameters, type SharedParameters } from '../screen/choices'
import { installEditWindows, type EditWindows } from '../screen/editWindows'
import { installReportPages, type ReportPages } from '../screen/reportPages'
import { shownReport, type AnyResult } from '../screen/shownReport'
import { remoteLayouts, type RemoteLayout } from '../table/remoteLayouts'
import { ENTRIES, remoteKey, reportOfKey, REPORTS, type Report } from '../table/reportTable'

export interface RemoteForm extends SharedParameters {
  /** A user name, or an employee's number. */
  emp?: string
}

type Records = Record<RemoteLayout['record'], AnyResult | undefined>

export interface RemoteReportsScreen extends ReportPages, EditWindows, Records {
  reportInputParms: RemoteForm
  /** Fills both dates; they are what is sent. Without a preset the typed dates stay. */
  pickRange(date?: string): void
  getThisReport(form: RemoteForm): void
}

export function iotReportsCntrlr(screen: RemoteReportsScreen, services: Services): void {
  const { appState, commonControllerValidationSvc, navHandler, reportsServerApis: server } = services
  // Undefined on a screen that isn't the result of a report, such as the one where a report is
  // chosen. Then the controller stops after the form is set up.
  const report = REPORTS.find(({ remoteState }) => remoteState === appState.currentState)

  // Fetches just the lists that the flags ask for. It handles its own failure, so callers may
  // leave the promise alone without an unhandled rejection.
  async function loadPeople({ flags }: Pick<Report, 'flags'>): Promise<void> {
    try {
      if (flags.includes('showCust')) screen.customersList = markRaw(await server.getCustomersApi())
      if (flags.includes('showEmp')) screen.EmployeeList = await server.getEmployeeApi()
    } catch (error) {
      screen.handleError(error)
    }
  }

  commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
  installReportPages(screen, services, {
    state: 'remoteState',
    parameterTemplate: 'iotTemplates/iotGetReportParams',
    prepare: report => void loadPeople(report),
    entryOf: report => ({ text: ENTRIES[report.entry][1], open: () => screen.openReportInputModal(remoteKey(report)) })
  })
  const members: Partial<RemoteReportsScreen> = {
    reportInputParms: firstParameters(),
    customersList: [],
    EmployeeList: [],
    // Without a preset the last source is undefined, which Object.assign skips. So `Range` is
    // cleared and the dates keep their values.
    pickRange: Range => void Object.assign(screen.reportInputParms, { Range }, Range && datesOfPreset(Range)),
    getThisReport(form) {
      screen.closeReportInputModal()
      // The copy keeps later typing in the form from changing the parameters of the visit.
      navHandler.push(reportOfKey(screen.whichReport ?? '').remoteState, { form: { ...form } })
    }
  }
  Object.assign(screen, members)
  // Has to follow the assignment above, which puts both `pickRange` and the form it fills on the
  // screen.
  screen.pickRange(screen.DateRange[0].date)
  if (!report) return

  showResult(screen, services, report)
  // Taken out before it is replaced: a wrapper that looked it up on the screen would call itself
  // without end. The customers load beside the sale, and not before it.
  const { openSalesEdit } = screen
  screen.openSalesEdit = async id => void (await Promise.all([openSalesEdit(id), loadPeople({ flags: ['showCust'] })]))
}

function showResult(screen: RemoteReportsScreen, services: Services, report: Report): void {
  const { appState, reportsServerApis, screenRouter } = services
  const layout: RemoteLayout = remoteLayouts[report.remoteState]
  const visit = screenRouter.visit.value
  const submitted = visit?.parameters.form as RemoteForm | undefined
  // Nothing is submitted when the screen is opened by its address. Then the defaults serve, with
  // the employee who is logged in.
  const form = submitted ?? { ...screen.reportInputParms, emp: appState.loggedInEmployeeId }

  async function ask(): Promise<void> {
    screen.progress = 0
    try {
      screen[layout.record] = markRaw(await reportsServerApis[report.runner](queryOf(report, form)))
    } catch (error) {
      // The visit is compared with the one at the start, so a failure that comes after the user
      // has moved on isn't shown on another screen.
      if (visit === screenRouter.visit.value) screen.handleError(error)
    }
    screen.progress = undefined
  }

  const shown = (record?: AnyResult) => record && shownReport(layout, record, appState.mergedConfigurationsData)
  Object.assign(screen, { report: computed(() => shown(screen[layout.record])) })
  installEditWindows(screen, services, ask)
  // A report that is opened by its address shows today. The report about one customer waits until one is chosen.
  if (submitted || !report.flags.includes('showCust')) void ask()
}

/**
 * Takes `Range` out, as only dates are sent, and puts `customer` and `emp` back only for reports
 * with the flag. `boundsOf` comes after the form so that its dates win. With `showrec_type`, a
 * `rec_type` of "receiving" is sent as `sale_type` "purchases"; other values go as they are. A
 * missing flag spreads false, which adds nothing.
 */
function queryOf({ flags }: Report, { Range: _preset, emp, customer, ...form }: RemoteForm): object {
  const purchaseType = form.rec_type === 'receiving' ? 'purchases' : form.rec_type
  return {
    ...form,
    ...boundsOf(form),
    ...(flags.includes('showrec_type') && { sale_type: purchaseType }),
    ...(flags.includes('showCust') && { customer }),
    ...(flags.includes('showEmp') && { emp })
  }
}

/** The ways in which a report leaves the device: by mail, or as a file. */
import type { ReportMailer } from '../../bills/emailReport'
import { isEmail } from '../../common/isEmail'
import type { ModalView, Popover } from '../../common/overlays/modalViews'
import type { CommonValidationKit } from '../../common/screenKit'
import type { Services } from '../../core/services'
import { VISITORS } from '../builders/visitors'

/**
 * Adds the mail and file exports to a report screen. Titles, file name and visitor rows come from
 * `appState.report`, which may be absent, so its readers fall back to empty values. The mail and
 * "This Report" take their rows from `data2Export` at the moment of the call, and both file
 * exports end in one `save` that refuses an empty list.
 */
export interface ReportExports extends CommonValidationKit {
  reportPopover: Popover
  /** The rows for the mail and the file of "This Report". No report fills them. */
  data2Export: object[]
  emailAddress?: string
  emailIdPopUp: ModalView
  emailThisReport(): void
  sendEmailToThisAddress(address?: string): Promise<boolean>
  exportThisReport(): void
  exportVisitorsReport(): void
  exportReport2Csv(kind: string | undefined, rows: object[], title: string, leftOut: string[]): void
}

export function installReportExports(screen: ReportExports, services: Services, mailer: ReportMailer): void {
  const { appState, exportImportDataSvc, modalViews } = services

  // With no rows the user gets a message and no file is made.
  function save(rows: object[], title: string, leftOut?: string[]): void {
    if (rows.length) exportImportDataSvc.JSONToCSVConvertor(rows, title, true, leftOut)
    else screen.showAlertPopup('Export', 'This report has no rows to export.')
  }

  const members: Partial<ReportExports> = {
    reportPopover: modalViews.createPopover('Reports/reportsPopover', screen),
    data2Export: [],
    emailAddress: '',
    emailIdPopUp: modalViews.create('Reports/inputEmailAddress', screen),
    emailThisReport() {
      // Clears the last address, so the window opens empty.
      screen.emailAddress = ''
      screen.emailIdPopUp.show()
    },
    sendEmailToThisAddress(address = '') {
      const { title = '', fileName } = appState.report ?? {}
      // A text that is no mail address still leads to a call of the mailer, with `email`
      // undefined. The window closes in both cases.
      const email = isEmail(address) ? address : undefined
      screen.emailIdPopUp.hide()
      return mailer.emailReport({ email, data: screen.data2Export, fileName, title: `Tendrik POS :${title}` })
    },
    exportThisReport: () => save(screen.data2Export, appState.report?.title ?? ''),
    exportVisitorsReport() {
      // With no open report, `shown` is undefined and the rows become an empty list.
      const { isOfVisitors, shown } = appState.report ?? {}
      const leftOut = ['end_date', 'start_date', 'personId']
      screen.exportReport2Csv(isOfVisitors ? VISITORS : undefined, shown?.rows ?? [], 'Visitors Report', leftOut)
    },
    exportReport2Csv(kind, rows, title, leftOut) {
      // Any other kind is passed over in silence, without even the message about missing rows.
      if (kind === VISITORS) save(rows, title, leftOut)
    }
  }
  Object.assign(screen, members)
}

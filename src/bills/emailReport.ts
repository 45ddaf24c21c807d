/** Mails rows through the store server, from the shop's own mailbox. */
import type { EmailRequest } from '../common/commonServerApis'
import type { AppState } from '../core/appState'
import type { Services } from '../core/services'
import type { ReportKitScreen } from './reportKit'

/** The report that was run last; the reports add what their screens need. */
export interface LastReport {
  title: string
  start?: string
  end?: string
}

declare module '../core/appState' {
  interface AppState {
    report?: LastReport
  }
}

export interface ReportMail {
  email?: string
  data: unknown
  fileName?: string
  /** The subject. */
  title: string
}

export interface ReportMailer {
  /** Tells the outcome on the screen; true when the mail went out. */
  emailReport(mail: ReportMail): Promise<boolean>
}

export interface ReportMailNotice {
  emailSuccessMessage?: string | false
  isSendEmail?: boolean
}

const NOTICE_MS = 3000
const NO_ADDRESS = 'Unable to send email as destination email address is not provided'

export async function emailReport(screen: ReportKitScreen, services: Services, mail: ReportMail): Promise<boolean> {
  const { email } = mail
  try {
    if (!email) throw NO_ADDRESS
    const { data } = await services.commonServerApis.sendEmailApi(emailParams({ ...mail, email }, services.appState))
    screen.isSendEmail = false
    if (data.rejected.length) throw `The mail server refused ${data.rejected.join(', ')}`
  } catch (failure) {
    screen.handleError(reasonOf(failure))
    return false
  }
  screen.emailSuccessMessage = `Email sent to ${email}`
  setTimeout(() => void (screen.emailSuccessMessage = false), NOTICE_MS)
  return true
}

/** It holds the password of the mailbox: never log it. */
function emailParams({ email, data, fileName, title }: ReportMail & { email: string }, app: AppState): EmailRequest {
  const { ownersInfo = {}, locationName } = app.mergedConfigurationsData ?? {}
  const { company, website, fax, phone, address, emailPassword } = ownersInfo
  return {
    email,
    data,
    title: fileName,
    subject: title,
    reportParams: { start: app.report?.start, end: app.report?.end, title: app.report?.title },
    ownerInfo: {
      name: company,
      website,
      fax,
      location: locationName?.value,
      phone,
      email: ownersInfo.email,
      address,
      password: emailPassword
    },
    type: 'reports'
  }
}

/** The store server may pass on the mail server's whole answer, as JSON, in place of a message. */
function reasonOf(failure: unknown): unknown {
  const { error = failure } = failure as { error?: unknown }
  const message = typeof error === 'string' ? error : (error as { message?: string }).message
  try {
    return (JSON.parse(message ?? '') as { error: { message?: string } }).error.message ?? message
  } catch {
    return message || error
  }
}

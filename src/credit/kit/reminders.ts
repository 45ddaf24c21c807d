/** @unused Tells persons of the report what they owe, by e-mail or SMS. */
import type { ReportMailer } from '../../bills/emailReport'
import { filledIn } from '../../common/COMMONFUNC/smsText'
import { decimalsFor, withDecimals } from '../../common/numbers/decimals'
import type { Services } from '../../core/services'
import { debtorName } from '../../people/fullName'
import type { Indebted } from '../paymentResp'
import type { PaymentsKit } from '../paymentsControllerCommonSvc'
import type { PersonDues, PersonKind } from './viewElements'

/**
 * Rows are ticked first, and `sendCreditNotification` then works through all that were ticked.
 */
export interface RemindersKit {
  paymentNotificationType: Record<string, string>
  /** In the order in which they were ticked. */
  checkedCreditArray: PersonDues[]
  m_checkThisRow(dues: PersonDues): void
  sendCreditNotification(type: string): Promise<void>
}

const SLOW_SMS_MS = 4000

export function installReminders(screen: PaymentsKit, services: Services, mailer: ReportMailer): void {
  // Read anew at each use, so a change of the settings counts from the next reminder on, without
  // installing the kit again.
  const settings = () => services.appState.mergedConfigurationsData ?? {}
  const company = () => settings().ownersInfo?.company ?? ''
  // Turns the title of the report into the key under which a row holds its person.
  const kind = (): PersonKind => (screen.personType === 'Customer' ? 'customer' : 'supplier')

  // The computed key takes the customer or the supplier out of the row. A person without an
  // address gets a message on the screen and the function returns normally, so the mails to the
  // others go on.
  async function mail(dues: PersonDues): Promise<void> {
    const { nearDueDateAmt, overDueDateAmt, pendingAmount, total, [kind()]: person } = dues
    if (!person?.email) return screen.showPopUp(`Email id of ${debtorName(dues)} is not available`, 'Error')
    await mailer.emailReport({
      email: person.email,
      data: { nearDueDateAmt, overDueDateAmt, pendingAmount, total, isCredit: true, [kind()]: debtorName(dues) },
      title: `${company()} : Pending Credit Report`
    })
  }

  // A rejected call counts as not sent instead of throwing. Otherwise one failure would reject the
  // `Promise.all` in `smsToAll`, and the closing count would not be shown.
  async function isSmsSent({ dueDate, first_name, phone }: Indebted, pending: number): Promise<boolean> {
    const amount = withDecimals(pending, decimalsFor(pending, settings().numberFormat?.decimalDigits))
    const values = { amount, company: company(), customer: first_name, date: dueDate.date }
    const Msg = getSMSMessage(settings().enableSMS?.creditSMS ?? '', values)
    const sent = services.commonServerApis.sendSMS({ To: `${phone},`, Msg, type: 'payments', Type: 'TRANS' })
    return sent.then(
      ({ data }) => data.msg === 'Success',
      () => false
    )
  }

  // The SMS go out side by side and share `count` and `message`. With two accepted and one person
  // without a phone, the last window is titled "2 sms sent" and names that person.
  async function smsToAll(rows: PersonDues[]): Promise<void> {
    if (rows.length && settings().enableSMS?.value !== true)
      return screen.showPopUp('Please enables SMS from Configuration', 'SMS not enabled')
    let [count, message] = [0, '']
    setTimeout(() => count || screen.showPopUp('Sending SMS taking more time...', 'Bad Network'), SLOW_SMS_MS)
    await Promise.all(
      rows.map(async ({ customer, supplier, pendingAmount }) => {
        // The counter is raised after the answer has come, in one step, so parallel answers don't
        // overwrite each other. Rows of suppliers have no `customer` and go on to the message
        // below.
        if (customer?.phone) return void ((await isSmsSent(customer, pendingAmount)) && count++)
        message = `Phone number of ${debtorName({ customer, supplier })} is not available or its a seller.`
        screen.showPopUp(message, 'Error')
      })
    )
    screen.showPopUp(message, `${count} sms sent`)
  }

  const members: RemindersKit = {
    paymentNotificationType: { SMS: 'SMS', email: 'email' },
    checkedCreditArray: [],
    m_checkThisRow: dues => void screen.checkedCreditArray.push(dues),
    // With an unknown type the message appears once for each ticked row, thus not at all when none
    // is ticked.
    async sendCreditNotification(type) {
      const rows = screen.checkedCreditArray
      if (type === 'SMS') await smsToAll(rows)
      else if (type === 'email') await Promise.all(rows.map(mail))
      else rows.forEach(() => screen.showPopUp('Select Notification Type', 'Error'))
    }
  }
  Object.assign(screen, members)
}

/** Fills the first of each word that has a value. */
function getSMSMessage(
  template: string,
  { amount, company, customer, date }: Record<string, string | undefined>
): string {
  // A missing amount stays missing. Without the check the text would read "undefined INR" instead
  // of, say, "300.30 INR".
  return filledIn(template, { AMOUNT: amount && `${amount} INR`, COMPANY: company, CUSTOMER: customer, DATE: date })
}

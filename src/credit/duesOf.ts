import dayjs from 'dayjs'
import type { PersonDocument } from '../people/personDocument'
import { dateTimeText } from '../common/numbers/dates'
import type { SettingsDocument } from '../settings/settingsDocument'
import type { CreditSide } from './creditSides'
import type { OpenCredit } from './openCredits'
import type { Dues, Indebted } from './paymentResp'

const DEFAULT_TERM_DAYS = 30
const DEFAULT_WARNING_DAYS = 10

/** What one person's open credits come to today. */
export function duesOf(
  credits: OpenCredit[],
  person: Partial<PersonDocument> = {},
  side: CreditSide,
  settings: SettingsDocument = {}
): Dues<object> {
  const { days = DEFAULT_TERM_DAYS, pymentsWarningDays = DEFAULT_WARNING_DAYS } =
    settings.creditPaymentDefaultValue ?? {}
  const term = termDays(person, Number(days))
  const dueDate = ({ time }: OpenCredit) => dayjs(time).add(term, 'day')
  const daysLeft = (credit: OpenCredit) => dueDate(credit).startOf('day').diff(dayjs().startOf('day'), 'day')
  const sum = (some: OpenCredit[]) => some.reduce((total, { due }) => total + due, 0)

  return {
    [side.person]: {
      ...summary(person),
      dueDate: { periodValue: term, periodType: 'day', date: dueDate(credits.at(-1)!).format('MMMM D, YYYY h:mm A') }
    } satisfies Indebted,
    total: credits.reduce((total, credit) => total + credit.total, 0),
    pendingAmount: sum(credits),
    nearDueDateAmt: sum(
      credits.filter(credit => daysLeft(credit) > 0 && daysLeft(credit) < Number(pymentsWarningDays))
    ),
    overDueDateAmt: sum(credits.filter(credit => daysLeft(credit) <= 0)),
    pendingTransactions: credits.map(credit => shown(credit, side, settings))
  }
}

const summary = ({ first_name, last_name, email, phone_number }: Partial<PersonDocument>) => ({
  first_name,
  last_name,
  email,
  phone: phone_number
})

/** A month counts as 30 days. Terms without their number are due on the same day. */
function termDays({ payment_terms, by_days, by_weeks, by_months }: Partial<PersonDocument>, otherwise: number): number {
  const terms: Record<string, number> = {
    days: Number(by_days),
    weeks: Number(by_weeks) * 7,
    months: Number(by_months) * 30
  }
  return payment_terms && payment_terms in terms ? terms[payment_terms] || 0 : otherwise
}

function shown(
  { transaction, due, time }: OpenCredit,
  { header, time: timeField }: CreditSide,
  settings: SettingsDocument
): object {
  const stored = (transaction as unknown as Record<string, object>)[header]
  return { ...transaction, [header]: { ...stored, pending_amount: due, [timeField]: dateTimeText(time, settings) } }
}

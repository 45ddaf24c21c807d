/*
 * Turns one person's open credits into the figures that the payment screens and reports show. Each
 * credit's due date comes from its time and the term, and the days left until then sort its open
 * amount into near due, overdue or neither. The bills themselves go along, reshaped for the views.
 * Everything counts in whole calendar days of the local time zone, so the result changes at
 * midnight.
 */
import dayjs from 'dayjs'
import type { PersonFields } from '../people/personDocument'
import { dateTimeText } from '../common/numbers/dates'
import type { SettingsDocument } from '../settings/settingsDocument'
import { formOf } from '../transactions/documents/transactionForms'
import type { CreditSide } from './creditSides'
import type { OpenCredit } from './openCredits'
import type { Dues, Indebted } from './paymentResp'

const DEFAULT_TERM_DAYS = 30
const DEFAULT_WARNING_DAYS = 10
const DAY_MS = 24 * 60 * 60 * 1000

export interface Debtor extends Pick<
  PersonFields,
  'first_name' | 'last_name' | 'company_name' | 'email' | 'phone_number'
> {
  termDays?: number
}

/** What one person's open credits come to today. */
export function duesOf(
  credits: OpenCredit[],
  person: Debtor = {},
  side: CreditSide,
  settings: SettingsDocument = {}
): Dues<object> {
  const { days = DEFAULT_TERM_DAYS, pymentsWarningDays = DEFAULT_WARNING_DAYS } =
    settings.creditPaymentDefaultValue ?? {}
  // The person's own term wins over the shop's setting, even when it is 0.
  const term = person.termDays ?? Number(days)
  // This list and daysLeft keep the order of credits: dueWith pairs them by position.
  const dueDates = credits.map(({ time }) => daysAfter(time, term))
  const daysLeft = dueDates.map(daysUntil)
  const dueWith = (counts: (left: number) => boolean) =>
    credits.reduce((total, { due }, place) => (counts(daysLeft[place]) ? total + due : total), 0)

  // The date shown is that of the last credit in the list, or the present moment when there is
  // none. With a term of 30 and a warning of 10 days, a bill 25 days old has 5 left and is near
  // due, one of 30 days has 0 and is overdue, and one of 20 days has 10 and is neither.
  return {
    [side.person]: {
      ...summary(person),
      dueDate: { periodValue: term, periodType: 'day', date: dayjs(dueDates.at(-1)).format('MMMM D, YYYY h:mm A') }
    } satisfies Indebted,
    total: credits.reduce((total, credit) => total + credit.total, 0),
    pendingAmount: dueWith(() => true),
    nearDueDateAmt: dueWith(left => left > 0 && left < Number(pymentsWarningDays)),
    overDueDateAmt: dueWith(left => left <= 0),
    pendingTransactions: credits.map(credit => shown(credit, side, settings))
  }
}

/** Both without dayjs, which would take longer over thousands of bills than parsing them. */
function daysAfter(time: number, days: number): number {
  // setDate carries over into the next months: January 31 plus 30 days is March 2, or March 1 in a
  // leap year. The time of day stays.
  const date = new Date(time)
  return date.setDate(date.getDate() + Math.round(days))
}

/** Rounded: the days on which clocks change are an hour off. */
const daysUntil = (time: number) => Math.round((midnightOf(time) - midnightOf(Date.now())) / DAY_MS)
const midnightOf = (time: number) => new Date(time).setHours(0, 0, 0, 0)

const summary = ({ first_name, last_name, company_name, email, phone_number }: Debtor) => ({
  first_name,
  last_name,
  company_name,
  email,
  phone: phone_number
})

/** What the shop's views have of it: the whole document, where it was read from the device, has more. */
function shown({ transaction, due, time }: OpenCredit, side: CreditSide, settings: SettingsDocument): object {
  // The record and its header are built anew, so the stored transaction keeps its own time; the
  // other fields are shared with it.
  const stored = transaction as unknown as Record<string, object>
  const { header, id, lines } = formOf(side.kind, false)
  const fields = [id, lines, 'payments', 'bReturned', 'bRejected', '_id']
  return {
    ...Object.fromEntries(fields.map(name => [name, stored[name]])),
    [header]: { ...stored[header], pending_amount: due, [side.time]: dateTimeText(time, settings) }
  }
}

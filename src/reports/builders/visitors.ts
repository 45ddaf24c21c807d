/** The customers who were new in a period: a customer's number is the time of its creation. */
import { dateText } from '../../common/numbers/dates'
import type { ShortPerson } from '../../people/personDocument'
import type { SettingsDocument } from '../../settings/settingsDocument'
import { END_OF_DAY, instantOf, queryKey, START_OF_DAY } from '../../transactions/reportDates'
import type { RepoStruct } from './reportRecords'

/** The report type that asks for them in place of a customer's sales. */
export const VISITORS = 'otpVerified'

export type VisitorReportRow = ReturnType<typeof visitorsList>[number]

const MEDIA = new Map([
  ['listingSites', 'Event Listing Sites'],
  ['newsPaper', 'Newspaper'],
  ['socialMedia', 'Social Media'],
  ['sms', 'SMS']
])

export function visitorsList(period: RepoStruct, customers: readonly ShortPerson[], settings?: SettingsDocument) {
  const first = queryKey(period.start_date, START_OF_DAY, settings) || -Infinity
  const last = queryKey(period.end_date, END_OF_DAY, settings) || Infinity
  const [start_date, end_date] = [period.start_date, period.end_date].map(date => dateText(instantOf(date), settings))
  return customers
    .filter(({ person_id }) => person_id >= first && person_id <= last)
    .map(({ first_name, otpVerified, visitors, spreadMedium, person_id, phone_number }) => ({
      name: first_name,
      otpVerified: otpVerified ? 'YES' : 'NO',
      visitors: Number(visitors) || 0,
      spreadMedium: MEDIA.get(spreadMedium) ?? (spreadMedium || '-'),
      personId: person_id,
      phone_number,
      start_date,
      end_date
    }))
}

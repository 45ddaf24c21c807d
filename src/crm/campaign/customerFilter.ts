/** Which customers a campaign's filter lets through. */
import type { CustomerDocument } from '../../customers/customerRecords'
import { endOfDay, startOfDay } from '../../common/numbers/dates'
import { isWithin } from '../days'
import type { KeySearch } from '../fieldSearch'

export interface CustomerFilter {
  cusName?: string
  gender?: string
  /** The date that has to lie in the range: birthday, anniversary, last visit; empty for none. */
  type?: '' | 'B' | 'A' | 'L'
  dateFrom?: Date
  dateTo?: Date
}

type DateTest = (customer: CustomerDocument, from: Date, to: Date) => boolean

const DATE_TESTS: Record<'B' | 'A' | 'L', DateTest> = {
  B: ({ birth_date }, from, to) => recursWithin(birth_date, from, to),
  A: ({ anniversary }, from, to) => recursWithin(anniversary, from, to),
  L: ({ lastTS }, from, to) => Boolean(lastTS) && isWithin(Number(lastTS), from, to)
}

export function filtered(customers: KeySearch<CustomerDocument>, filter: CustomerFilter): readonly CustomerDocument[] {
  const { cusName, gender, type, dateFrom, dateTo } = filter
  const found = customers.first(Infinity, cusName).filter(customer => !gender || String(customer.gender) === gender)
  if (!type || !dateFrom || !dateTo) return found
  const [from, to] = [startOfDay(dateFrom), endOfDay(dateTo)]
  return found.filter(customer => DATE_TESTS[type](customer, from, to))
}

export function getBbcCustomers(customers: readonly CustomerDocument[], since: Date): CustomerDocument[] {
  return customers.filter(({ lastTS }) => Number(lastTS) > 0 && Number(lastTS) < since.getTime())
}

/** Whether the birthday or anniversary is between the two days. The next one after `from` may be in the next year. */
function recursWithin(date: Date | string | undefined, from: Date, to: Date): boolean {
  if (!date) return false
  const day = new Date(date)
  const inYear = (year: number) => new Date(year, day.getMonth(), day.getDate()).getTime()
  const first = inYear(from.getFullYear())
  return (first >= from.getTime() ? first : inYear(from.getFullYear() + 1)) <= to.getTime()
}

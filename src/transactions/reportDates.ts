/** Dates of reports: as texts, and as the keys by which views list transactions. */
import dayjs from 'dayjs'
import { endOfDay, startOfDay } from '../common/numbers/dates'
import type { SettingsDocument } from '../settings/settingsDocument'

export type ReportDate = Date | number | string | null | undefined

/** Which edge of its day a date stands for. */
export const START_OF_DAY = -1
export const END_OF_DAY = 1
export type DayEdge = typeof START_OF_DAY | 0 | typeof END_OF_DAY

/** In ms; nothing for what is no date. */
export function instantOf(date: ReportDate): number | undefined {
  const instant =
    typeof date === 'string' ? ofText(date) : typeof date === 'number' ? Math.trunc(date) : wholeSeconds(date)
  return Number.isNaN(instant) ? undefined : instant
}

/** Only a text of digits is in ms: "2026-03-01" begins with a number too. */
const ofText = (text: string) => (/^\d+$/.test(text) ? Number(text) : dayjs(text).valueOf())

const wholeSeconds = (date?: Date | null) => (date ? Math.floor(date.getTime() / 1000) * 1000 : NaN)

/** The key of a report's bound. Shops that count by dates get whole days, others the instant as it is. */
export function queryKey(date: ReportDate, edge: DayEdge, { reportSettings }: SettingsDocument = {}): number | '' {
  const instant = instantOf(date)
  if (instant === undefined) return ''
  return reportSettings?.inputRandeMthd === 'byDate' ? edgeOfDay(instant, edge) : instant
}

/**
 * The bounds of a period as this device means them, for the store server: its own days may begin at another hour.
 * Without settings they are whole days.
 */
export function boundsOf(
  { start_date, end_date }: { start_date?: ReportDate; end_date?: ReportDate },
  settings: SettingsDocument = { reportSettings: { inputRandeMthd: 'byDate' } }
) {
  // A call sends dates as texts that any server can read, and numbers as they are.
  const bound = (date: ReportDate, edge: DayEdge) => {
    const instant = queryKey(date, edge, settings)
    return instant === '' ? undefined : new Date(instant)
  }
  return { start_date: bound(start_date, START_OF_DAY), end_date: bound(end_date, END_OF_DAY) }
}

export function edgeOfDay(instant: number, edge: DayEdge): number {
  if (!edge) return instant
  return (edge === START_OF_DAY ? startOfDay(instant) : endOfDay(instant)).getTime()
}

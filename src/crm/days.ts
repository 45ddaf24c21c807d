import dayjs from 'dayjs'
import type { DateValue } from '../common/numbers/dates'

export const isWithin = (time: number, from: Date, to: Date) => time >= from.getTime() && time <= to.getTime()

/** Midnight of the day that is so many days and months later. One month after 31 January is 2 or 3 March. */
export function dayAfter(day: Date, { days = 0, months = 0 }): Date {
  return new Date(day.getFullYear(), day.getMonth() + months, day.getDate() + days)
}

export function atTimeOf(day: Date, time: Date): Date {
  return new Date(new Date(time).setFullYear(day.getFullYear(), day.getMonth(), day.getDate()))
}

export function timeText(value: DateValue | null, pattern: string): string {
  const date = dayjs(value ?? '')
  return date.isValid() ? date.format(pattern) : ''
}

/** "Mar 5, 2024" */
export const dayText = (value: DateValue | null) => timeText(value, 'MMM D, YYYY')

/** What a form says when the store server would refuse the last day. */
export const periodProblem = (start: DateValue, end: DateValue) =>
  start && end && dayjs(end).isBefore(start, 'day') ? 'Before the start date' : ''

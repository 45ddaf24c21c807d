import dayjs from 'dayjs'
import type { ShopSettings } from '../../core/appState'

/** As documents keep dates. */
export type DateValue = Date | string | number | undefined

/** "05-03-2024" by the shop's pattern, in the time of the device; nothing for what is no date. */
export function dateText(value: DateValue, settings: ShopSettings = {}): string {
  return formatted(value, datePattern(settings))
}

/** "05-03-2024 02:07:09 pm" */
export function dateTimeText(value: DateValue, settings: ShopSettings = {}): string {
  return formatted(value, `${datePattern(settings)} ${settings.dateTime?.timeformat || 'HH:mm:ss'}`)
}

/** A time that a store server has told. Some write one that is missing as "Invalid date". */
export function toldTime(value: DateValue): Date | undefined {
  const time = dayjs(value || NaN)
  return time.isValid() ? time.toDate() : undefined
}

/** In the time of the device. */
export const startOfDay = (day: DateValue) => dayjs(day).startOf('day').toDate()
export const endOfDay = (day: DateValue) => dayjs(day).endOf('day').toDate()

const datePattern = ({ dateTime }: ShopSettings) => dateTime?.dateformat || 'YYYY-MM-DD'

function formatted(value: DateValue, pattern: string): string {
  const date = dayjs(value ?? '')
  return Number.isNaN(date.valueOf()) ? '' : date.format(pattern)
}

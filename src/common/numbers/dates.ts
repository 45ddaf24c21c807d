import dayjs from 'dayjs'
import type { ShopSettings } from '../../core/appState'

/** As documents keep dates. */
export type DateValue = Date | string | number | undefined

/** "05-03-2024" by the shop's pattern, in the time of the device; nothing for what is no date. */
export function dateText(value: DateValue, { dateTime }: ShopSettings = {}): string {
  return formatted(value, dateTime?.dateformat || 'YYYY-MM-DD')
}

/** "05-03-2024 02:07:09 pm" */
export function dateTimeText(value: DateValue, settings: ShopSettings = {}): string {
  const date = dateText(value, settings)
  return date && `${date} ${formatted(value, settings.dateTime?.timeformat || 'HH:mm:ss')}`
}

function formatted(value: DateValue, pattern: string): string {
  const date = dayjs(value ?? '')
  return date.isValid() ? date.format(pattern) : ''
}

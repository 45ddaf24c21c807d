export const DAY_MS = 24 * 60 * 60 * 1000

const LONGEST_HISTORY_DAYS = 365
/** Before anything was bought or sold. */
export const STOCK_COUNTED_DAYS_AGO = LONGEST_HISTORY_DAYS + 1
const OPENS_AT_MS = DAY_MS / 3
const OPEN_MS = DAY_MS / 2

export function dateAfter(days: number, today: number): string {
  const date = new Date(today)
  date.setDate(date.getDate() + days)
  return date.toISOString()
}

/** The days that so many sales fill: a month, or for more than a small shop makes in that time up to a year. */
export const historyDays = (sales: number) => Math.min(Math.max(30, Math.ceil(sales / 100)), LONGEST_HISTORY_DAYS)

/**
 * Sales follow one another through the opening hours, the last one yesterday evening.
 * With an `index` of 3.5 it is a time between two sales.
 */
export function saleTime(index: number, sales: number, today: number): number {
  const day = (index * historyDays(sales)) / sales
  return Math.floor(today + (Math.floor(day) - historyDays(sales)) * DAY_MS + OPENS_AT_MS + (day % 1) * OPEN_MS)
}

const GAP_TODAY_MS = 25 * 60_000

/** So many moments before `now`, the earliest first; closer together just after midnight. */
export function timesToday(count: number, now: number): number[] {
  const gap = Math.min(GAP_TODAY_MS, (now - new Date(now).setHours(0, 0, 0, 0)) / (count + 1))
  return Array.from({ length: count }, (_, index) => Math.floor(now - (count - index) * gap))
}

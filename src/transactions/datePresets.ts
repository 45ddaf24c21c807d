/** The ranges of days that people ask about, in the time of the device. */
import dayjs, { type Dayjs } from 'dayjs'

export interface DatePreset {
  /** "2026-03-01T00:00:00+05:30/2026-03-01T23:59:59+05:30" */
  date: string
  label: string
}

/** Presets that cover the same days are one: in the place of the first, with the label of the last. */
export function datePresets(now: Date | number = Date.now()): DatePreset[] {
  const today = dayjs(now)
  const yesterday = today.subtract(1, 'day')
  const yearAgo = today.subtract(1, 'year')
  const whole = (unit: 'month' | 'year', day: Dayjs) => rangeText(day.startOf(unit), day.endOf(unit))
  const labels = new Map([
    [rangeText(today, today), 'Today'],
    [rangeText(yearAgo, yearAgo), 'Today Last Year'],
    [rangeText(yesterday, yesterday), 'Yesterday'],
    [rangeText(today.subtract(6, 'day'), today), 'Last 7 Days'],
    [rangeText(today.startOf('month'), today), 'This Month To Today'],
    [whole('month', today), 'This Month'],
    [rangeText(yearAgo.startOf('month'), yearAgo), 'This Month To Today Last Year'],
    [whole('month', yearAgo), 'This Month Last Year'],
    [whole('month', today.subtract(1, 'month')), 'Last Month'],
    [whole('year', today), 'This Year'],
    [whole('year', yearAgo), 'Last Year'],
    [rangeText(today.subtract(50, 'year'), today), 'All Time']
  ])
  return [...labels].map(([date, label]) => ({ date, label }))
}

/** What a preset's `date` stands for. */
export function datesOfPreset(date: string): { start_date: Date; end_date: Date } {
  const [start, end] = date.split('/')
  return { start_date: new Date(start), end_date: new Date(end) }
}

const rangeText = (first: Dayjs, last: Dayjs) => `${first.startOf('day').format()}/${last.endOf('day').format()}`

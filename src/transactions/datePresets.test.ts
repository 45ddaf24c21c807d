/*
 * Pins down the day ranges that a user can pick, as label plus first and last day. Fixed days go
 * through `datePresets` and back through `datesOfPreset`, so the text form and its reading are
 * tested together. The last test carries the widest range on into `salesView`, where times become
 * text keys.
 */
import dayjs from 'dayjs'
import { expect, it } from 'vitest'
import { datePresets, datesOfPreset } from './datePresets'
import { salesView } from './viewChoice'

/**
 * At 15:00 a range that kept the time of day would still show the right days; the pattern for the
 * raw text below checks the edges.
 */
const presetsOn = (day: string) =>
  datePresets(dayjs(`${day}T15:00`).toDate()).map(({ label, date }) => {
    const days = Object.values(datesOfPreset(date)).map(edge => dayjs(edge).format('YYYY-MM-DD'))
    return `${label} ${days.join(' ')}`
  })

it('offers twelve ranges of whole days', () => {
  expect(presetsOn('2026-03-19')).toEqual([
    'Today 2026-03-19 2026-03-19',
    'Today Last Year 2025-03-19 2025-03-19',
    'Yesterday 2026-03-18 2026-03-18',
    'Last 7 Days 2026-03-13 2026-03-19',
    'This Month To Today 2026-03-01 2026-03-19',
    'This Month 2026-03-01 2026-03-31',
    'This Month To Today Last Year 2025-03-01 2025-03-19',
    'This Month Last Year 2025-03-01 2025-03-31',
    'Last Month 2026-02-01 2026-02-28',
    'This Year 2026-01-01 2026-12-31',
    'Last Year 2025-01-01 2025-12-31',
    'All Time 1976-03-19 2026-03-19'
  ])
  expect(datePresets()[0].date).toMatch(/^[\d-]{10}T00:00:00[+-]\d\d:\d\d\/[\d-]{10}T23:59:59[+-]\d\d:\d\d$/)
})

// On 2026-03-07 the last seven days begin on March 1, so they equal the month to today: eleven
// remain, and the later label stands in fourth place, index 3. A year before 2028-02-29 is clamped
// to February 28.
it.each([
  ['2026-03-01', 10, 0, 'This Month To Today 2026-03-01 2026-03-01'],
  ['2026-03-07', 11, 3, 'This Month To Today 2026-03-01 2026-03-07'],
  ['2026-03-31', 10, 4, 'This Month 2026-03-01 2026-03-31'],
  ['2028-02-29', 10, 1, 'Today Last Year 2027-02-28 2027-02-28']
])('on %s, presets of the same days are one', (day, count, place, preset) => {
  expect(presetsOn(day)).toHaveLength(count)
  expect(presetsOn(day)[place]).toBe(preset)
})

// Keys compare as text. Fifty years before March 2026 is about 196041600000 ms, twelve digits,
// which as plain text sorts after a present time such as 1773878400000.
it('"All Time" of one customer begins before that customer\'s sales', () => {
  const { range } = salesView({ selectedCustomer: 12, ...datesOfPreset(datePresets().at(-1)!.date) })
  const key = `12-${Date.now() - 1000}`
  expect([range.endkey, key, range.startkey].sort()).toEqual([range.startkey, key, range.endkey])
})

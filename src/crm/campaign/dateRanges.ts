/** The range buttons of birthdays, anniversaries and customers who stayed away. The shared day lists stay as they are. */
import type { Services } from '../../core/services'
import { endOfDay } from '../../common/numbers/dates'
import { dayAfter } from '../days'
import { getBbcCustomers } from './customerFilter'
import type { CampaignScreen } from './promoCntrlr'

export type DateRangeName = 'today' | 'week' | 'month' | 'custom'

export interface DateRangeKit {
  dateRange: DateRangeName
  clearDateRange(): void
  setFilterDates(range: DateRangeName): void
  /** Answers the prompt of "custom"; without days it is cancelled. */
  closeDaysPrompt(days?: number): void
}

export function installDateRanges(screen: CampaignScreen, { modalViews }: Services): void {
  const prompt = modalViews.create('Promo/modal/daysPrompt', screen)
  const day = (step: { days?: number; months?: number }) => dayAfter(screen.referenceDay, step)

  function showAbsentSince(dateFrom: Date): void {
    screen.filter.dateFrom = dateFrom
    const absent = getBbcCustomers(screen.customersListTemp, dateFrom)
    screen.offer(() => absent)
  }

  function showSpecialDaysUntil(dateTo: Date): void {
    screen.filter = { type: screen.mode === 'birthdayCmp' ? 'B' : 'A', dateFrom: new Date(), dateTo }
    const special = screen.customersOfFilter()
    screen.offer(() => special)
  }

  const members: DateRangeKit = {
    dateRange: 'today',
    clearDateRange() {
      screen.dateRange = screen.mode === 'bbcCmp' ? 'month' : 'today'
      if (screen.mode === 'bbcCmp') screen.filter.dateFrom = day({ months: -1 })
    },
    setFilterDates(range) {
      screen.dateRange = range
      if (range === 'custom') return prompt.show()
      const reach = (sign: number) =>
        range === 'today' ? new Date() : day(range === 'week' ? { days: 7 * sign } : { months: sign })
      if (screen.mode === 'bbcCmp') showAbsentSince(reach(-1))
      else showSpecialDaysUntil(reach(1))
    },
    closeDaysPrompt(days) {
      prompt.hide()
      if (days !== undefined) showAbsentSince(endOfDay(day({ days: -days })))
    }
  }
  Object.assign(screen, members)
}

import type { PersonFields } from './personDocument'

/**
 * From a bill until it is due; nothing for a person without terms. A month counts as 30 days.
 * Terms without their number are due on the same day.
 */
export function termDaysOf({ payment_terms, by_days, by_weeks, by_months }: PersonFields): number | undefined {
  const terms: Record<string, number> = {
    days: Number(by_days),
    weeks: Number(by_weeks) * 7,
    months: Number(by_months) * 30
  }
  return payment_terms && payment_terms in terms ? terms[payment_terms] || 0 : undefined
}

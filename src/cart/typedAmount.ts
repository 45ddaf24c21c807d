import { moneyRounding } from '../common/numbers/rounding'
import type { Services } from '../core/services'

/** What was typed as handed over; nothing while the field holds what is due, which it offers by itself. */
export const typedAmount = (services: Services, tendered: number | '' = '', due = 0): number | undefined =>
  tendered && tendered !== moneyRounding(services)(due) ? tendered : undefined

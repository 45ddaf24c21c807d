/** What the CRM's calls take. Lists send their documents back whole; what is not named here is dropped. */
import { z } from 'zod'
import * as field from '../fields'
import { refuse } from '../refusal'

const DAY_MS = 24 * 60 * 60 * 1000
const NO_CUSTOMERS = 'Choose at least one customer.'

/** Without `_id` the record is a new one. */
export const entry = z.object({ _id: field.optional(field.text), deleted: field.optional(field.flag) })
export const storedEntry = z.object({ _id: field.filledText() })

// Not trimmed: the blank before "URL" is part of what was sent.
const message = field.text.refine(text => text.trim() !== '', 'The message is empty.')
const status = field.orElse(z.enum(['pending', 'completed']), 'pending')
const weekdays = z.array(field.wholeNumber(0, 6))

const templateEntry = z.object({
  message,
  bApproved: field.optional(field.flag),
  modifiedTs: field.optional(field.text)
})

export const template = entry.extend({
  name: field.filledText('The template needs a name.'),
  templates: z.array(templateEntry),
  iPendingCount: field.optional(field.id),
  _deleted: field.optional(field.flag)
})

const delivery = field.orElse(field.text, 'pending')

const mailing = entry.extend({
  message,
  customers: z
    .array(z.object({ _id: field.filledText(), smsStatus: delivery, cAppStatus: delivery }), NO_CUSTOMERS)
    .min(1, NO_CUSTOMERS),
  templateType: field.optional(template.pick({ _id: true, name: true, templates: true })),
  template: field.optional(templateEntry),
  templateTypeName: field.optional(field.text),
  feedbackFormId: field.optional(field.id),
  isTemplate: field.optional(field.flag),
  sendEmail: field.optional(field.flag)
})
export type Mailing = z.output<typeof mailing>

export const campaign = mailing.extend({ eventDateTime: field.time, event_sheduled: field.orBlank(field.text) })

const recurring = mailing.extend({
  status,
  dayOfWeekArr: weekdays,
  timeOfDayArr: z.array(field.dateText).min(1, 'Give a time of day.')
})

export const schedule = recurring.extend({ startDate: field.dateText, endDate: field.dateText })

export const wisher = recurring.extend({
  type: z.enum(['birth_date', 'anniversary']),
  onType: field.optional(z.enum(['true', 'false'])),
  repeat: field.optional(z.enum(['true', 'false'])),
  period: field.optional(z.enum(['week', 'month'])),
  daysBefore: field.signedQuantity
})

export const visit = entry.extend({
  date: field.optional(field.dateText),
  total: field.optional(field.signedMoney),
  comments: field.optional(field.text),
  customers: z.array(z.object({ _id: field.filledText(), name: field.optionalText }), NO_CUSTOMERS).min(1, NO_CUSTOMERS)
})

export const reportSchedule = entry.extend({
  status,
  dayOfWeekArr: weekdays,
  emailArr: z.array(field.filledText()),
  dayOfMonth: field.optional(field.wholeNumber(1, 31))
})

/** The end is the midnight that begins the last day, while the start may be any moment of the first. */
export function checkPeriod(start?: number, end?: number): void {
  if (start !== undefined && end !== undefined && end + DAY_MS <= start) refuse('The end lies before the start.')
}

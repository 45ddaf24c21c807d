/** Messages to customers, their visits, and what they are asked. A list sends its documents back whole, with its change. */
import { any, fields, flag, id, list, map, number, optional, record, text } from '../promises'

const messages = list(record({ message: text, ...fields('bApproved modifiedTs') }))

const messageTemplate = {
  name: text,
  templates: optional(messages),
  /** Only approved ones have it, whatever it holds. */
  ...fields('iPendingCount deleted')
}

/** What a campaign, a schedule and a wisher have alike. */
const mailing = {
  message: text,
  customers: list(record({ _id: text, smsStatus: text, cAppStatus: text })),
  /** "pending" while it is still to be sent, or switched on. */
  status: text,
  /** As it was held when it was chosen. */
  templateType: any.optional(),
  template: any.optional(),
  feedbackFormId: optional(id),
  ...fields('sendEmail isTemplate', flag),
  ...fields('templateTypeName event_sheduled', text),
  ...fields('deleted')
}

/** Sunday is 0. The times are those of 1 January 1970. */
const recurring = { ...mailing, dayOfWeekArr: list(number), timeOfDayArr: list(text), ...fields('day time', text) }

const campaign = { ...mailing, eventDateTime: optional(id) }
const schedule = { ...recurring, startDate: text, endDate: text }
const wisher = { ...recurring, type: text, daysBefore: number, ...fields('onType repeat period', text) }

const visit = {
  date: optional(text.nullable()),
  total: optional(number.nullable()),
  comments: optional(text),
  customers: list(record({ _id: text, name: optional(text) })),
  ...fields('deleted')
}

const reportSchedule = {
  dayOfWeekArr: list(number),
  emailArr: list(text),
  dayOfMonth: optional(number),
  ...fields('day email', text),
  status: text,
  ...fields('deleted')
}

export const question = record({
  question: text,
  /** 0: a text; 1: one of the options; 2: any of them. */
  answer_type: id,
  answer_number: optional(text),
  /** By their position, from "0". */
  answer: optional(map(record({ value: text })))
})

const feedbackForm = { id, title: text, form: list(question), ...fields('deleted') }

/** A rule's other fields come back as a client has sent them. */
const loyalty = {
  ...fields('startDate endDate', id),
  pointRuleArray: optional(list(record({ min: number, max: number }).loose()))
}

export const CRM = { messageTemplate, campaign, schedule, wisher, visit, reportSchedule, feedbackForm, loyalty }

export const crm = {
  ct_: record(messageTemplate),
  cmp_: record(campaign),
  schedule_: record(schedule),
  wisher_: record(wisher),
  visit_: record(visit),
  autoreporter_: record(reportSchedule),
  /** Numbers that must not be disturbed. The list with the latest change counts. */
  senderId_: record({ numberArr: optional(list(text)), lastUpdated: optional(number) }),
  feedbackForm_: record(feedbackForm),
  loyalty: record(loyalty)
}

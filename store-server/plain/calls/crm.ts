/** Messages to customers, their visits, and what they are asked. What is changed comes back by replication. */
import { z } from 'zod'
import { CRM, question } from '../documents/crm'
import {
  any,
  exactly,
  fields,
  id,
  isoTime,
  list,
  optional,
  record,
  text,
  unread,
  type PromisedCalls
} from '../promises'

/** Of a document that is sent back. */
const held = fields('_id _rev $index')
const pending = z.literal('pending')

/** A new one, or a changed one, goes to these customers once more. */
const toBeSent = {
  message: text.min(1),
  customers: list(exactly({ _id: text, smsStatus: pending, cAppStatus: pending })).min(1),
  status: pending
}
const recurring = { ...toBeSent, timeOfDayArr: list(isoTime).min(1), time: optional(isoTime.or(z.literal(''))) }

const campaign = { ...CRM.campaign, ...toBeSent, eventDateTime: isoTime }
const schedule = { ...CRM.schedule, ...recurring, startDate: isoTime, endDate: isoTime }
const wisher = { ...CRM.wisher, ...recurring }
const visit = { ...CRM.visit, date: optional(isoTime.nullable()) }

export const crm: PromisedCalls = {
  'POST crm/create': [campaign, unread],
  'PUT crm/update': [{ ...campaign, ...held }, unread],
  'DELETE crm/delete': [{ ...CRM.campaign, ...held }, unread],

  /** New, changed, or marked as deleted; so are the wishers, visits and report schedules. */
  'POST crm/crmTemplate': [{ ...CRM.messageTemplate, ...held, ...fields('_deleted') }, unread],
  'POST crm/createSchedule': [schedule, unread],
  'POST crm/updateSchedule': [{ ...CRM.schedule, ...held }, unread],
  'POST crm/wisher': [exactly(wisher).or(exactly({ ...CRM.wisher, ...held, _id: text })), unread],
  'POST crm/visit': [{ ...visit, ...held }, unread],
  'POST crm/autoReporter': [{ ...CRM.reportSchedule, ...held }, unread],
  'POST crm/deleteDNDCustomer': [any, unread],

  'POST feedback/addFeedback': [{ generated_form: exactly({ title: text, form: list(question) }) }, unread],
  'GET feedback/getFeedBackForm': [any, any],
  'POST feedback/deleteFeedBackForm': [{ ...CRM.feedbackForm, ...held }, unread],
  /** Of any form when none is named. A reply's id ends with its time in ms and its form. */
  'POST feedback/getRepliesForForm': [
    { dateStart: isoTime, dateEnd: isoTime, feedbackformId: id },
    record({ data: list(record({ _id: text, c: text, answer: list(any) })) })
  ],

  'POST loyalty/save': [{ ...CRM.loyalty, ...fields('startDate endDate', isoTime), ...held }, unread]
}

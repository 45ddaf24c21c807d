/** What the shop's CRM holds: a template that waits for approval, campaigns, visits, a feedback form, and the customers' special days. */
import dayjs from 'dayjs'
import type * as Crm from '../../src/crm/crmRecords'
import type { FeedbackForm, FeedbackReply } from '../../src/crm/feedback/feedbackRecords'
import type { CustomerDocument, StoredDocument } from '../documents'
import { messageTemplates } from '../seeding/messageTemplates'
import { dateAfter } from './dates'

/** Days from today for the first customers; the others' dates are spread over the rest of the year. */
const NEXT_BIRTHDAYS = [0, 0, 2, 3, 5, 6]
/**
 * Counted over every third customer: the first has 4 days to go, the fourth has the day today, the
 * seventh tomorrow.
 */
const NEXT_ANNIVERSARIES = [4, 0, 1]
const ABSENT_CUSTOMERS = 5
const ABSENT_DAYS = 62

/**
 * Taken by position, so reordering messageTemplates would change which message each mailing below
 * sends.
 */
const [, ANNIVERSARY, BBC, CUSTOM] = messageTemplates

const FESTIVAL: Crm.SmsTemplate = {
  _id: 'ct_5',
  name: 'Festival',
  templates: [{ message: 'Festival hampers are ready at Green Basket, CUSTOMER. Order yours by DATE.' }]
}

/**
 * Keys the texts by position and gives their number as a string: two texts make '2' and { 0: {
 * value: … }, 1: { value: … } }.
 */
const options = (...texts: string[]) => ({
  answer_number: String(texts.length),
  answer: Object.fromEntries(texts.map((value, position) => [position, { value }]))
})

const FORM: FeedbackForm = {
  _id: 'feedbackForm_1',
  id: 1,
  title: 'Your last visit',
  form: [
    { question: 'How was our service?', answer_type: '1', ...options('Good', 'Fair', 'Poor') },
    { question: 'What do you buy from us?', answer_type: '2', ...options('Vegetables', 'Staples', 'Dairy') },
    { question: 'What should we do better?', answer_type: '0' }
  ]
}

/**
 * One reply per row, its entries in the order of FORM's questions: the chosen text, the ticked
 * positions of the options, and free text. Changing the form means changing these too.
 */
const ANSWERS: FeedbackReply['answer'][] = [
  ['Good', { 0: true, 1: false, 2: true }, 'Open earlier on Sundays'],
  ['Fair', { 1: true }, 'A second counter in the evening'],
  ['Good', { 0: true, 1: true }, '']
]

/** Gives each a birthday, and every third an anniversary. */
export function giveSpecialDays(customers: CustomerDocument[], today: number): void {
  // A multiple of four years ago: that year has a 29 February if this one has it.
  const dayOfYear = (place: number, next: number[], cycles: number) =>
    dayjs(dateAfter(next[place] ?? 9 + ((place * 37) % 350), today))
      .subtract(4 * cycles, 'year')
      .toISOString()
  customers.forEach((customer, place) => {
    // Customers beyond the list get 9 to 358 days: place 6 gives 9 + 222 = 231. The year lies 32
    // to 60 years back.
    customer.birth_date = dayOfYear(place, NEXT_BIRTHDAYS, 8 + (place % 8))
    // place / 3 is whole here, so it can index the list. The years back are 4 or 8.
    if (place % 3 === 0) customer.anniversary = dayOfYear(place / 3, NEXT_ANNIVERSARIES, 1 + (place % 2))
  })
}

/** Changes the customers too. */
export function promotions(customers: CustomerDocument[], today: number) {
  giveSpecialDays(customers, today)
  // Only customers without a lastTS qualify, so those who have one keep it. Fewer than five may be
  // found.
  const absent = customers.filter(({ lastTS }) => !lastTS).slice(-ABSENT_CUSTOMERS)
  for (const customer of absent) customer.lastTS = String(Date.parse(dateAfter(-ABSENT_DAYS, today)))
  const unreachable = absent.slice(-1)
  // Done before the records below are built, because dndLists reads the phone numbers.
  for (const customer of unreachable) Object.assign(customer, { phone_number: '', bOtpVerified: false })

  const maindb: StoredDocument[] = [
    ...campaigns(customers, unreachable, today),
    ...recurring(customers, today),
    ...visits(customers, today),
    ...dndLists(customers, today),
    ...replies(customers, today),
    ...ownRules(today)
  ]
  // The results are kept apart by the database each belongs to; the waiting template goes to
  // licencedb, not to the shop's own records.
  return { maindb, coredb: [FORM], licencedb: [FESTIVAL] }
}

/**
 * The status is given to the mailing and to each customer's smsStatus alike, while cAppStatus
 * stays pending. Only the type's first template is used.
 */
function mailing(type: Crm.SmsTemplate, to: CustomerDocument[], status = 'pending'): Crm.Mailing {
  const [template] = type.templates
  const customers = to.map(({ _id }) => ({ _id, smsStatus: status, cAppStatus: 'pending' }))
  return { templateType: type, template, message: template.message, customers, status }
}

function campaigns(customers: CustomerDocument[], unreachable: CustomerDocument[], today: number): Crm.Campaign[] {
  const atTen = (days: number) => +dayjs(today).add(days, 'day').hour(10)
  // One campaign is completed, one failed and one still to come. Customers 11 to 22 are in both
  // the first and the last.
  return [
    { _id: 'cmp_1', ...mailing(CUSTOM, customers.slice(0, 24), 'completed'), eventDateTime: atTen(-12) },
    { _id: 'cmp_2', ...mailing(BBC, unreachable, 'failed'), eventDateTime: atTen(-5) },
    { _id: 'cmp_3', ...mailing(CUSTOM, customers.slice(10, 22)), eventDateTime: atTen(4), event_sheduled: '1' }
  ]
}

function recurring(customers: CustomerDocument[], today: number): [Crm.Schedule, Crm.Wisher] {
  // Half past nine in the machine's time zone; toISOString writes it in UTC, so the stored text
  // depends on that zone.
  const timeOfDayArr = [new Date(1970, 0, 1, 9, 30).toISOString()]
  const period = { startDate: dateAfter(-7, today), endDate: dateAfter(60, today) }
  const regulars = customers.filter(({ tags }) => tags?.includes('Regular'))
  const onTheDay = { onType: 'true', repeat: 'false', daysBefore: 0, dayOfWeekArr: [0, 1, 2, 3, 4, 5, 6] }
  return [
    { _id: 'schedule_1', ...mailing(CUSTOM, regulars), ...period, dayOfWeekArr: [4], timeOfDayArr },
    { _id: 'wisher_1', ...mailing(ANNIVERSARY, customers), type: 'anniversary', ...onTheDay, timeOfDayArr }
  ]
}

function visits(customers: CustomerDocument[], today: number): Crm.Visit[] {
  // Visits 9, 6 and 3 days ago, with one, two and three customers. The third customer is in both
  // the second and the third visit.
  return [1240, 385.5, 2210].map((total, place) => ({
    _id: `visit_${place + 1}`,
    date: dateAfter(3 * place - 9, today),
    total,
    customers: customers.slice(place, 2 * place + 1).map(({ _id, first_name }) => ({ _id, name: first_name }))
  }))
}

function dndLists(customers: CustomerDocument[], today: number): Crm.DndList[] {
  // Takes the 21st to 23rd customers, so the list must have at least 23, or undefined ends up
  // among the numbers.
  const [first, second, third] = customers.slice(20).map(({ phone_number = '' }) => phone_number)
  return [
    { _id: 'senderId_1', lastUpdated: Date.parse(dateAfter(-40, today)), numberArr: [third] },
    {
      _id: 'senderId_2',
      lastUpdated: Date.parse(dateAfter(-2, today)),
      numberArr: [first, `91${second}`, '9000000001']
    }
  ]
}

function replies(customers: CustomerDocument[], today: number): FeedbackReply[] {
  // The id joins the time of the reply, at 18:00 on the day 9, 6 or 3 days ago, with the form's
  // id. It needs at least three customers.
  return ANSWERS.map((answer, place) => ({
    _id: `f_${+dayjs(today)
      .subtract(9 - 3 * place, 'day')
      .hour(18)}_${FORM.id}`,
    c: String(customers[place].person_id),
    answer
  }))
}

function ownRules(today: number): [Crm.LoyaltyDocument, Crm.ReportSchedule] {
  // A span of 365 days that began 30 days ago, so the loyalty rule is in force today.
  const [startDate, endDate] = [-30, 335].map(days => Date.parse(dateAfter(days, today)))
  return [
    { _id: 'loyalty', startDate, endDate, pointRuleArray: [{ min: 100, max: 500, points: 5 }] },
    { _id: 'autoreporter_1', dayOfWeekArr: [1], emailArr: ['owner@example.com'], status: 'pending' }
  ]
}

/** The CRM's documents. Only the store server writes them. */
import type { StoredDocument } from '../store-link/databases/storedDocument'

/** A date in a form, an ISO text in a document. */
type Moment = Date | string

export interface TemplateEntry {
  message: string
  bApproved?: boolean
  /** In ms. */
  modifiedTs?: string
}

/** A type of messages, such as "Birthday". */
export interface SmsTemplate extends StoredDocument {
  name: string
  templates: TemplateEntry[]
  /** Only approved templates have it. */
  iPendingCount?: number
}

/** A message as the wizard puts it together. */
export interface MessageFields {
  templateType?: SmsTemplate
  template?: TemplateEntry
  message?: string
  feedbackFormId?: number | string
  sendEmail?: boolean
  isTemplate?: boolean
  templateTypeName?: string
  /** "1" for a chosen time, empty for now. */
  event_sheduled?: string
}

/** What campaigns, schedules and wishers share. */
export interface Mailing extends MessageFields {
  customers: { _id: string; smsStatus: string; cAppStatus: string }[]
  /** "pending", "completed" or "failed". A schedule or wisher that is switched off is "completed". */
  status: string
}

export interface Campaign extends StoredDocument, Mailing {
  /** In ms. */
  eventDateTime?: number | string
}

/** When a schedule or a wisher sends. */
export interface Timing {
  /** Sunday is 0. */
  dayOfWeekArr: number[]
  /** Local times of 1 January 1970. */
  timeOfDayArr: Moment[]
  /** What was typed into the two fields, and not added to the lists yet. */
  day?: string
  time?: Moment
  startDate?: Moment
  endDate?: Moment
  /** The customer's date that a wisher greets: "birth_date" or "anniversary". */
  type?: string
  /** "true" on the day, "false" before it. */
  onType?: string
  repeat?: string
  period?: string
  daysBefore?: number
}

export interface Schedule
  extends StoredDocument, Mailing, Pick<Timing, 'dayOfWeekArr' | 'timeOfDayArr' | 'startDate' | 'endDate'> {}
export interface Wisher extends StoredDocument, Mailing, Omit<Timing, 'startDate' | 'endDate'> {}

export interface VisitFields {
  date?: Moment | null
  total?: number | null
  comments?: string
  customers?: { _id: string; name?: string }[]
}
export interface Visit extends StoredDocument, VisitFields {}

/** Numbers that must not be disturbed. */
export interface DndList extends StoredDocument {
  numberArr?: string[]
  lastUpdated?: number
}

export interface ReportScheduleFields {
  dayOfWeekArr: number[]
  emailArr: string[]
  dayOfMonth?: number
  status: string
}
export interface ReportSchedule extends StoredDocument, ReportScheduleFields {}

/** Both bounds belong to the range. */
export interface PointRule {
  min: number
  max: number
  points: number
}

export interface LoyaltyDocument extends StoredDocument {
  /** In ms. */
  startDate?: number | string
  endDate?: number | string
  pointRuleArray?: PointRule[]
}

/** Mail and SMS through the store server, whose part it is to send them. */
import type { Services } from '../core/services'
import {
  call,
  NO_ANSWER,
  restClient,
  wholeReply,
  type FailedReply,
  type HttpReply,
  type RestClient
} from './restClient'

export interface EmailRequest {
  email: string
  /** Rows of a report or the figures of a credit. */
  data: unknown
  /** File name of the report. */
  title?: string
  subject: string
  reportParams: { start?: unknown; end?: unknown; title?: string }
  ownerInfo: Record<string, unknown>
  type: 'reports'
}

export interface SmsRequest {
  /** Phone numbers, separated by commas. */
  To: string
  Msg: string
  /** Transactional. */
  Type: 'TRANS'
  type: 'customers' | 'payments'
  Multiple?: boolean
  bWelcome?: boolean
}

export interface SmsQuota {
  timestamp?: number
  count: number
}

export interface SmsConfig {
  sender?: string
  /** Where the gateway tells it: whether numbers on the do-not-disturb list are kept from promotions. */
  gupshup?: { value: boolean }
  transQuotaList: SmsQuota[]
  promoQuotaList: SmsQuota[]
}

const bodyOfFailure = ({ data }: FailedReply): unknown => data ?? { error: { message: NO_ANSWER } }

const calls = {
  /** The addresses that the mail server refused; none when the mail went out. */
  sendEmailApi: call<EmailRequest, HttpReply<{ rejected: string[] }>>('PUT', 'common/sendEmail', {
    resolves: 'reply',
    fails: bodyOfFailure
  }),
  /** `msg` is "Success" when the message went out. */
  sendSMS: call<SmsRequest, HttpReply<{ msg: string }>>('PUT', 'common/sendSMS', {
    resolves: 'reply',
    fails: bodyOfFailure
  }),
  getSMSConfig: call<void, HttpReply<SmsConfig>>('GET', 'common/getSMSConfig', { resolves: 'reply', fails: wholeReply })
}

export type CommonServerApis = RestClient<typeof calls>

export function commonServerApis(services: Services): CommonServerApis {
  return restClient(services, calls)
}

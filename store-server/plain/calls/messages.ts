import {
  any,
  exactly,
  fields,
  flag,
  list,
  nothing,
  number,
  optional,
  record,
  text,
  type PromisedCalls
} from '../promises'

const quotas = optional(list(record({ timestamp: any, count: number })))

/** E-mails and SMS that the store server sends for a client. */
export const messages: PromisedCalls = {
  'PUT common/sendEmail': [
    {
      email: text,
      data: any,
      /** The name of the file that goes along. */
      title: optional(text),
      subject: text,
      reportParams: exactly(fields('start end title')),
      ownerInfo: exactly(fields('name website fax location phone email address password')),
      type: text
    },
    record({ rejected: list(text) })
  ],
  /** "Success" when it went out. */
  'PUT common/sendSMS': [
    { To: text, Msg: text, Type: text, type: text, Multiple: optional(flag), bWelcome: optional(flag) },
    record({ msg: text })
  ],
  'GET common/getSMSConfig': [
    nothing,
    record({ sender: text, gupshup: any.optional(), transQuotaList: quotas, promoQuotaList: quotas })
  ]
}

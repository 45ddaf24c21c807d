import { refuse } from '../refusal'
import type { RestCalls } from '../restCalls'

interface EmailRequest {
  email?: unknown
}

interface SmsRequest {
  To?: unknown
  Msg?: unknown
}

/** This server has no mailbox and no SMS gateway: it checks a message and writes to its log that it would go out. */
export const common: RestCalls = {
  'common/sendEmail': {
    verb: 'put',
    answer(_context, { email }: EmailRequest) {
      if (typeof email !== 'string' || !email.includes('@')) return refuse('The e-mail address is missing.')
      console.log('E-mail accepted')
      return { rejected: [] }
    }
  },

  'common/sendSMS': {
    verb: 'put',
    answer(_context, { To, Msg }: SmsRequest) {
      if (!To || !Msg) refuse('An SMS needs a phone number and a text.')
      console.log('SMS accepted')
      return { msg: 'Success' }
    }
  },

  'common/getSMSConfig': {
    verb: 'get',
    answer: () => ({
      sender: 'WNDAMO',
      transQuotaList: [{ timestamp: Date.now(), count: 1000 }],
      promoQuotaList: [{ timestamp: Date.now(), count: 500 }]
    })
  }
}

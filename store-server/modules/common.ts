import { z } from 'zod'
import * as field from '../fields'
import { restCall, type RestCalls } from '../restCalls'

const NO_ADDRESS = 'The e-mail address is missing.'
const smsText = field.filledText('An SMS needs a phone number and a text.')

const noRight = 'Receipts, reminders and reports go out from the screens of every module, and nothing is stored.'

/** This server has no mailbox and no SMS gateway: it checks a message and writes to its log that it would go out. */
export const common: RestCalls = {
  'common/sendEmail': restCall({
    verb: 'put',
    noRight,
    takesMuch: true,
    input: z.object({ email: z.string(NO_ADDRESS).includes('@', NO_ADDRESS) }),
    answer() {
      console.log('E-mail accepted')
      return { rejected: [] }
    }
  }),

  'common/sendSMS': restCall({
    verb: 'put',
    noRight,
    input: z.object({ To: smsText, Msg: smsText }),
    answer() {
      console.log('SMS accepted')
      return { msg: 'Success' }
    }
  }),

  'common/getSMSConfig': restCall({
    verb: 'get',
    noRight,
    answer: () => ({
      sender: 'WNDAMO',
      transQuotaList: [{ timestamp: Date.now(), count: 1000 }],
      promoQuotaList: [{ timestamp: Date.now(), count: 500 }]
    })
  })
}

/** Data for the accounts program, and from it. What the parameters hold is the store server's own matter. */
import { z } from 'zod'
import { any, exactly, nothing, record, text, type PromisedCalls } from '../promises'

const method = z.literal('POST')
const imported = { method, headers: exactly({ 'Content-Type': z.literal('text/xml') }), params: any }

export const tally: PromisedCalls = {
  'POST tally/convertCustomerT2QV': [imported, any],
  'POST tally/convertItemT2QV': [imported, any],
  /** The file is told of by a push, which names the client. */
  'POST tally/convertQuorvaneToTally': [{ method, params: record({ clientId: text }).loose() }, any],
  'GET tally/getAllTallyDownloads': [nothing, any]
}

import { z } from 'zod'
import * as field from '../fields'
import { refuse } from '../refusal'
import { restCall, type RestCalls } from '../restCalls'
import type { Shop } from '../shop'

/** One a server, and only until it stops: the next replaces it. */
const lastRequests = new WeakMap<Shop, object>()

/** Labels that are printed by hand wait here between the client and the page that it opens in a browser. */
export const labelRequests: RestCalls = {
  'common/setBarcodeParamsToPrint': restCall({
    verb: 'post',
    noRight: 'Labels are printed from items and from purchases, and nothing is stored.',
    input: field.openObject({ item: z.array(z.looseObject({})), barcodeSettings: z.looseObject({}) }),
    answer: ({ shop }, request) => void lastRequests.set(shop, request)
  }),

  'common/getBarcodeParamsToPrint': restCall({
    verb: 'get',
    noLogin: 'The label page is opened from a file, and has no session.',
    answer: ({ shop }) => lastRequests.get(shop) ?? refuse('No labels are waiting to be printed.', 404)
  })
}

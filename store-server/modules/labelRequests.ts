import { z } from 'zod'
import * as field from '../fields'
import { refuse } from '../refusal'
import { restCall, type RestCalls } from '../restCalls'
import type { Shop } from '../shop'

/** One a server: the next replaces it. */
const lastRequests = new WeakMap<Shop, { request: object; time: number }>()

/** Long enough to print. A file's origin can't be told from that of a sandboxed page, so any page can read them meanwhile. */
const WAITING_MS = 5 * 60_000

function waitingLabels(shop: Shop): object {
  const last = lastRequests.get(shop)
  return last && Date.now() - last.time < WAITING_MS
    ? last.request
    : refuse('No labels are waiting to be printed.', 404)
}

/** Labels that are printed by hand wait here between the client and the page that it opens in a browser. */
export const labelRequests: RestCalls = {
  'common/setBarcodeParamsToPrint': restCall({
    verb: 'post',
    noRight: 'Labels are printed from items and from purchases, and nothing is stored.',
    takesMuch: true,
    input: field.openObject({ item: z.array(z.looseObject({})), barcodeSettings: z.looseObject({}) }),
    answer: ({ shop }, request) => void lastRequests.set(shop, { request, time: Date.now() })
  }),

  'common/getBarcodeParamsToPrint': restCall({
    verb: 'get',
    noLogin: 'The label page is opened from a file, and has no session.',
    answer: ({ shop }) => waitingLabels(shop)
  })
}

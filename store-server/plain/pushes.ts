/** The Socket.IO messages that a store server sends. */
import type { z } from 'zod'
import type { Push } from '../pushes'
import { any, fields, list, optional, record, text, unread } from './promises'
import { receipt } from './receipt'

const update = record({
  ...fields('available myself currentServerVersion'),
  thisUpdateDetails: record(fields('version'))
})

const kot = record({
  kotInfo: record({ kot_items: list(record(fields('name categoryId quantity quantity_purchased item_unit_price'))) }),
  user: text,
  tableNo: any.optional(),
  order_no: any
})

const promisedPushes: Record<string, z.ZodType> = {
  updateAvailable: update,
  updateStarted: unread,
  prepare2Restart: unread,
  tallyExportDone: record({ clientId: text, message: text, path: optional(text) }),
  registerQuorvSale: unread,
  printSalesReceipt: receipt,
  /** As their completion was answered. */
  printPurchaseReceipt: any,
  printCreditReceipt: any,
  printKotReceipt: kot
}

/** What the stand-in tells beyond that does not come. */
export const plainPush =
  (push: Push): Push =>
  (message, payload) => {
    const promised = promisedPushes[message]
    if (promised) push(message, promised.parse(JSON.parse(JSON.stringify(payload))))
  }

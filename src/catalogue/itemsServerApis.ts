import type { Services } from '../core/services'
import { call, refusalOr, restClient, wholeReply, type HttpReply, type RestClient } from '../common/restClient'
import { sentImei, withSentImeis, type UniqueDetails } from '../common/screenKit/uniqueNumbers'
import type { ItemImage } from './itemDocuments'
import type { BomData, PlanDocument, SentPlan, StockEntryRequest } from './productionDocuments'

/** Of a create or an update. */
export interface ItemReply {
  success?: string
  item_id?: number
  itemExists?: unknown
}

/** Another item has this name and barcode, and nothing was stored. The reply may name that item. */
export const isNameTaken = (reply: ItemReply): boolean => JSON.stringify(reply).includes('itemExists')

export interface MessageReply {
  message?: string
}

export interface StockChangeParams {
  item_id: number
  batchId?: string
  /** Absent: the item's only batch. */
  stockKey?: string
  /** In base units; below 0 takes stock away. */
  newQuantity?: number | string
  /** The unit that the change was counted in. */
  uUnit?: string
  comment?: string
  /** The serialised units that come or go. */
  uniqueDetails?: readonly UniqueDetails[]
  skuName?: string
}

/** What went wrong and what went in, a text a row. */
type ImportReply = [errors: string[], successes: string[]]

interface BulkCheck {
  uids: UniqueDetails[]
  bIncludeSold: boolean
}

interface SingleCheck {
  uId: string
  bEdit: boolean
  item_id?: string | number
  bIncludeSold: boolean
}

/** True when all numbers are free, else a text that names the taken ones. */
type Free = true | string

const asItem = { sends: (item: object) => ({ item }) }
const checkFailed = { fails: refusalOr('validateUniqueDetails') }
const whole = { resolves: 'reply', fails: wholeReply } as const

const calls = {
  createItemApi: call<object, ItemReply>('POST', 'items/create', asItem),
  updateItemApi: call<object, ItemReply>('PUT', 'items/update', asItem),
  saveInventoryApi: call<StockChangeParams, MessageReply>('PUT', 'items/saveInventoryRestApi'),
  updateBatch: call<{ item: object }, MessageReply>('PUT', 'items/updateBatch'),
  deleteItemsApi: call<{ item_id: number }, MessageReply>('DELETE', 'items/delete', {
    ...asItem,
    fails: refusalOr('deleteCustomerApi')
  }),
  exportItems: call<void, { items: object[] }>('PUT', 'items/export', { fails: refusalOr('exportItems') }),
  exportItemsTemplate: call<void, string>('GET', 'items/excel', { fails: refusalOr('exportItemsTemplate') }),
  importItemsApi: call<{ data: object[] }, HttpReply<ImportReply>>('POST', 'items/importItems2', whole),
  updateItemImages: call<{ itemId: string; imagesArr: readonly ItemImage[] }, HttpReply<MessageReply>>(
    'PUT',
    'items/updateItemImages',
    whole
  ),

  /** Takes the serial number, then the IMEI numbers. */
  validateUniqueDetails: call<(string | number)[], Free>('POST', 'items/validateUniqueDetails', {
    ...checkFailed,
    sends: ([serialnumber, ...imeiNumbers]: (string | number)[]) => ({
      uids: [serialnumber, ...imeiNumbers.map(sentImei)]
    })
  }),
  validateBulkUniqueDetails: call<BulkCheck, Free>('POST', 'items/validateBulkUniqueDetails', {
    ...checkFailed,
    sends: ({ uids, bIncludeSold }: BulkCheck) => ({ uids: uids.map(withSentImeis), bIncludeSold })
  }),
  validateSingleUniqueNumber: call<SingleCheck, Free>('POST', 'items/validateSingleUniqueNumber', checkFailed),

  /** Saves a bill of materials; `prepared_item_id` alone removes it. */
  getAitemByDoc: call<BomData | Pick<BomData, 'prepared_item_id'>, void>('PUT', 'receipe/saveBOM'),
  updateProductionPlan: call<SentPlan, void>('PUT', 'receipe/updateProductionPlan'),
  approveProductionPlan: call<SentPlan, HttpReply<MessageReply>>('PUT', 'receipe/approveProductionPlan', whole),
  deleteProductionPlan: call<PlanDocument, void>('DELETE', 'receipe/deleteProductionPlan'),
  stockEntry: call<StockEntryRequest, HttpReply<MessageReply>>('PUT', 'receipe/stockEntry', whole)
}

export interface ItemsServerApis extends Omit<RestClient<typeof calls>, 'importItemsApi' | 'updateItemImages'> {
  /** Resolves with the whole reply, also with a failed one. */
  importItemsApi(params: { data: object[] }): Promise<{ status: number; data?: unknown }>
  /** Takes the id of the item's document. */
  updateItemImages(itemId: string, imagesArr: readonly ItemImage[]): Promise<HttpReply<MessageReply>>
}

export function itemsServerApis(services: Services): ItemsServerApis {
  const client = restClient(services, calls)
  return {
    ...client,
    importItemsApi: params => client.importItemsApi(params).catch((failure: { status: number }) => failure),
    updateItemImages: (itemId, imagesArr) => client.updateItemImages({ itemId, imagesArr })
  }
}

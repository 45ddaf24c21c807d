/** Creating an item, changing it and changing its stock. Each request is made of a copy: the form stays as typed. */
import type { Services } from '../../core/services'
import type { UniqueDetails } from '../../common/screenKit/uniqueNumbers'
import type { ItemReply, ItemsServerApis, MessageReply } from '../itemsServerApis'

/** A stock change as a form holds it. */
export interface StockForm {
  item_id: number
  name?: string
  category?: unknown
  newquantity?: number | string
  stock_location?: unknown
  quantity?: number
  item_number?: string
  batchId?: string
  trans_comment?: string | null
  uniqueDetails?: UniqueDetails[]
}

export interface ItemRequests {
  createItem(record: object): Promise<ItemReply>
  updateItem(record: object): Promise<ItemReply>
  saveInventory(record: StockForm): Promise<MessageReply>
  exportFile: ItemsServerApis['exportItems']
  exportFileTemplate: ItemsServerApis['exportItemsTemplate']
}

type Fields = Record<string, unknown>

/** What the store server takes for a null. An absent field stays absent. */
const FOR_NULL: Fields = {
  reorder_level: 0,
  unit_price: 0,
  cost_price: 0,
  itemNprice: 0,
  quantity: 1,
  is_serialized: '',
  receiving_quantity: '',
  discount: 0,
  loyaltyPerc: 0
}

const EMPTY_UNLESS_SET = ['item_number', 'is_deleted', 'description', 'allow_alt_description', 'expiry_date']

export function itemRequests(services: Services): ItemRequests {
  const apis = () => services.itemsServerApis
  const normalised = (record: object) => validateItemB4CreateOrUpdate({ ...record }, services)

  return {
    createItem: record => apis().createItemApi(normalised(record)),
    updateItem(record) {
      const hasNoLoyalty = 'showLoyalty' in record && record.showLoyalty === false
      return apis().updateItemApi(normalised({ ...record, ...(hasNoLoyalty && { loyaltyPerc: 0 }) }))
    },
    saveInventory(record) {
      const request = {
        item_id: record.item_id,
        name: record.name,
        categoryId: record.category,
        newQuantity: record.newquantity,
        stock_location: record.stock_location,
        quantity: record.quantity,
        item_number: record.item_number,
        batchId: record.batchId,
        comment: record.trans_comment === null ? '' : record.trans_comment,
        uniqueDetails: record.uniqueDetails
      }
      return apis().saveInventoryApi(request)
    },
    exportFile: () => apis().exportItems(),
    exportFileTemplate: () => apis().exportItemsTemplate()
  }
}

function validateItemB4CreateOrUpdate(item: Fields, { appState, loggerSvc }: Services): Fields {
  Object.assign(item, appState.appType === 'restaurant' ? typeFlags(item.ItemType) : WITHOUT_TYPE)
  if (item.expiry_date instanceof Date || typeof item.expiry_date === 'number')
    item.expiry_date = item.expiry_date.toString()
  for (const [name, value] of Object.entries(FOR_NULL)) if (item[name] === null) item[name] = value
  for (const name of EMPTY_UNLESS_SET) item[name] ||= ''
  if (Number(item.itemNprice) === 1) item.unit_price = 0
  item['1_quantity'] = item.quantity
  item.discount_expiry = item.discount_expiry ? item.expiry : null
  if (item.supplier_id === '') delete item.supplier_id
  if (!item.isUpdate && (item.item_id || item.item_id === '')) {
    loggerSvc.debug('item_id must not exist when creating a new item')
    delete item.item_id
  }
  return item
}

/** For shops that are no restaurant: only a restaurant distinguishes between what it cooks and what it buys. */
const WITHOUT_TYPE = { ItemType: '', isprepared: false, issellable: false, isbought: false }

function typeFlags(type: unknown): Fields {
  if (type === 'Prepared') return { isprepared: true, issellable: true, isbought: false, quantity: 1 }
  return { isprepared: false, issellable: type !== 'Ingredient', isbought: true }
}

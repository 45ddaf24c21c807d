/**
 * @unused Adds and changes the lines of a delivery in place. A line with a serial or IMEI number is one piece. The
 * lines of a delivery are those of the cart, in `cart/salesControllerCommonSvc/`.
 */
import type { ItemBatch } from '../../catalogue/itemDocuments'
import type { UniqueDetails } from '../../common/screenKit'
import type { Services } from '../../core/services'
import type { DeliveryLine, DeliverySale, FormItem } from './deliverySale'
import { mapFormItem2SaleItem } from './saleLines'

type LineChange = (lines: DeliveryLine[], index: number) => void

export interface HomeDeliveryLogic2 extends Record<'increment' | 'decrement' | 'delete' | 'edit', LineChange> {
  /** Adds nothing where a batch, a variant or a serial number has to be picked first. */
  addItem2Cart(item: FormItem, sale: DeliverySale): Promise<void>
  addItemByStockKey2Cart(item: FormItem, stock: ItemBatch, sale: DeliverySale): void
  addItemBySockKeyUniqueDetailInfo2Cart(
    item: FormItem,
    stock: ItemBatch,
    unique: UniqueDetails,
    sale: DeliverySale
  ): void
}

const noSerialNo = ({ is_serialized, imeiCount }: Pick<DeliveryLine, 'is_serialized' | 'imeiCount'>) =>
  !is_serialized && !imeiCount

const removeIfEmpty: LineChange = (lines, index) => {
  if (lines[index].quantity_purchased <= 0) lines.splice(index, 1)
}

export function homeDeliveryLogic2(services: Services): HomeDeliveryLogic2 {
  const logic: HomeDeliveryLogic2 = {
    async addItem2Cart(item, sale) {
      if (item.hasBatchNumber || item.hasVariants || !noSerialNo(item)) return
      const onlyBatch = await services.itemDataSvc.getLatestBatchForItemId(item.item_id)
      logic.addItemByStockKey2Cart(item, onlyBatch, sale)
    },
    addItemByStockKey2Cart(item, stock, sale) {
      if (!noSerialNo(item)) return
      const line = sale.sale_items.find(
        ({ item_id, stockKey }) => item_id === item.item_id && stockKey === stock.stockKey
      )
      if (line) line.quantity_purchased++
      else sale.sale_items.push(mapFormItem2SaleItem(services, item, stock, sale))
    },
    addItemBySockKeyUniqueDetailInfo2Cart: (item, stock, unique, sale) =>
      void sale.sale_items.push(mapFormItem2SaleItem(services, item, stock, sale, unique)),
    increment(lines, index) {
      if (noSerialNo(lines[index])) lines[index].quantity_purchased++
    },
    decrement(lines, index) {
      if (noSerialNo(lines[index])) lines[index].quantity_purchased--
      removeIfEmpty(lines, index)
    },
    delete: (lines, index) => void lines.splice(index, 1),
    edit(lines, index) {
      if (!noSerialNo(lines[index])) lines[index].quantity_purchased = 1
      removeIfEmpty(lines, index)
    }
  }
  return logic
}

/** Decides which batches of an item a quantity is charged to. All quantities are in the item's base unit. */
import type { Services } from '../core/services'
import type { BatchPick } from '../catalogue/productionDocuments'

type AnyItem = { _id: string; baseUnitId: number }
type AnyBatch = { stockKey: string; quantity: number }

type Fields<Item, ItemField, Batch, BatchField> = Pick<Item, ItemField & keyof Item> &
  Pick<Batch, BatchField & keyof Batch>

export interface StockUtils {
  /** One pick. Without `bUseLastStock` it takes no more than the batch holds. */
  fillBatchData<Item extends AnyItem, Batch extends AnyBatch, ItemField extends string, BatchField extends string>(
    item: Item,
    batch: Batch,
    quantity: number,
    bUseLastStock: boolean,
    itemRequiredFields: readonly ItemField[],
    batchRequiredFields: readonly BatchField[]
  ): BatchPick & Fields<Item, ItemField, Batch, BatchField>
  /** Oldest batch first. What all of them lack goes to the latest with `bUseLastStock`, and throws without. */
  getBatchesList<Item extends AnyItem, Batch extends AnyBatch, ItemField extends string, BatchField extends string>(
    item: Item,
    stock: { batches: readonly Batch[] },
    quantity: number,
    bUseLastStock: boolean,
    itemRequiredFields: readonly ItemField[],
    batchRequiredFields: readonly BatchField[]
  ): (BatchPick & Fields<Item, ItemField, Batch, BatchField>)[]
}

export function stockUtils(services: Services): StockUtils {
  const fillBatchData: StockUtils['fillBatchData'] = (item, batch, quantity, bUseLastStock, ofItem, ofBatch) => ({
    ...fieldsOf(item, ofItem),
    ...fieldsOf(batch, ofBatch),
    unitId: item.baseUnitId,
    quantity: bUseLastStock ? quantity : Math.min(quantity, batch.quantity)
  })

  function fail({ _id }: AnyItem): never {
    const text = `updateStockAfterWastage: Not expected to come here. <${_id}>`
    services.loggerSvc.error(text)
    throw text
  }

  return {
    fillBatchData,
    getBatchesList(item, { batches }, quantity, bUseLastStock, ofItem, ofBatch) {
      const picks = []
      let remainder = quantity
      for (const batch of batches) {
        if (remainder === 0 || batch.quantity <= 0) continue
        const pick = fillBatchData(item, batch, remainder, false, ofItem, ofBatch)
        picks.push(pick)
        remainder -= pick.quantity
      }
      if (remainder === 0) return picks

      const latest = batches.at(-1)
      if (!latest || !bUseLastStock) return fail(item)
      if (latest.quantity > 0) picks[picks.length - 1].quantity += remainder
      else picks.push(fillBatchData(item, latest, remainder, true, ofItem, ofBatch))
      return picks
    }
  }
}

function fieldsOf<Source extends object, Name extends string>(source: Source, names: readonly Name[]) {
  const present = names.filter(name => name in source).map(name => [name, Reflect.get(source, name)])
  return Object.fromEntries(present) as Pick<Source, Name & keyof Source>
}

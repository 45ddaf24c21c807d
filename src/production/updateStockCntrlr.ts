/** Books stock that was lost or that comes back, without a sale or a purchase. */
import { roundFinely } from '../common/numbers/rounding'
import type { Services } from '../core/services'
import { bookOnce, type Counter, type Doubt } from '../cart/bookOnce'
import { completionMark } from '../cart/completionMark'
import { countMovements } from '../cart/countMovements'
import type { ListedItem } from '../catalogue/itemRecords'
import type { StockEntryRequest } from '../catalogue/productionDocuments'
import { installPickingKit, type PickingKit } from './pickingKit'
import { quantitiesProblem, withUnit } from './units'

export type StockType = 'Wastage' | 'Add Back'

interface StockRow extends ListedItem {
  /** In the base unit. Absent while its field is empty. */
  newStockQuantity?: number
}

export interface UpdateStockScreen extends PickingKit {
  rows: StockRow[]
  stockType: StockType | null
  changeStockType(type: StockType | null): void
  deleteRow(index: number): void
  /** What is still missing before "Submit" can be pressed. */
  missing(): string | undefined
  submit(): Promise<void>
}

const ITEM_FIELDS = ['baseUnitId', 'item_id'] as const
const BATCH_FIELDS = ['batchId', 'stockKey', 'item_location', 'skuName', 'unitsInfo'] as const

export function updateStockCntrlr(screen: UpdateStockScreen, services: Services): void {
  const clear = () => Object.assign(screen, { rows: [], editedId: undefined })
  let doubt: Doubt = { unanswered: [] }

  function pickItem(item: ListedItem): void {
    const row = screen.rows.find(({ _id }) => _id === item._id)
    if (row) row.newStockQuantity = (row.newStockQuantity ?? 0) + 1
    else screen.rows.push({ ...item, newStockQuantity: 1 })
    screen.shake()
  }

  async function book(): Promise<void> {
    const bDecrement = screen.stockType === 'Wastage'
    const picks = await Promise.all(screen.rows.map(row => picksOf(services, row, bDecrement)))
    const employee_id = services.appState.sessionUser
    const entry: StockEntryRequest = { _id: null, items: picks.flat(), timeStamp: null, employee_id, bDecrement }
    await bookOnce(services, {
      kind: 'stock change',
      amount: screen.rows
        .map(row => `${withUnit(services, row.newStockQuantity, row.baseUnitId)} ${row.name}`)
        .join('; '),
      send: () => services.itemsServerApis.stockEntry(entry),
      count: counterOf(services, entry),
      doubt,
      remedy: `To put the stock right, submit the same quantities as "${bDecrement ? 'Add Back' : 'Wastage'}".`,
      onStored({ isAsSent }) {
        doubt = { unanswered: [] }
        clear()
        if (isAsSent) screen.showFlashMessage('Stock Updated Successfully!', true)
      }
    })
  }

  installPickingKit(screen, services, { listTemplate: 'UpdateStock/templates/iUpdateStockModal', pickItem })
  const members: Omit<UpdateStockScreen, keyof PickingKit> = {
    rows: [],
    stockType: null,
    changeStockType(type) {
      const before = screen.stockType
      screen.stockType = type
      if (!before || type === before || !screen.rows.length) return
      if (!type) return void clear()
      screen.confirmPopup('This will clear the cart , want to proceed ?', 'Warning', clear, () => {
        screen.stockType = before
      })
    },
    deleteRow(index) {
      const [row] = screen.rows.splice(index, 1)
      if (row._id === screen.editedId) screen.editedId = undefined
    },
    missing() {
      if (!screen.rows.length) return 'Choose an item.'
      if (!screen.stockType) return 'Choose the stock type.'
      const problem = quantitiesProblem(screen.rows.map(row => row.newStockQuantity))
      return problem ?? (screen.editedId ? 'Press "Done" at the quantity.' : undefined)
    },
    // The overlay keeps cards from being tapped meanwhile: their rows would go with the booked list.
    submit: () => screen.runAlone(() => screen.missing() ?? book(), 'Updating the stock...')
  }
  Object.assign(screen, members)
  screen.keepUnsaved(() => screen.rows.length > 0)
  void completionMark(services, 'stock change').tellIfLeft(screen)
}

/** An entry is booked whole, so its first pick stands for all. */
function counterOf(services: Services, { bDecrement, employee_id, items }: StockEntryRequest): Counter {
  const [{ item_id, stockKey, quantity }] = items
  const change = roundFinely(bDecrement ? -quantity : quantity)
  return countMovements(services, item_id, change, { trans_stockKey: stockKey, trans_user: employee_id })
}

async function picksOf(services: Services, row: StockRow, isWastage: boolean): Promise<StockEntryRequest['items']> {
  const { itemDataSvc, loggerSvc, stockUtils } = services
  const { _id, id, baseUnitId, name, newStockQuantity: quantity = 0 } = row
  const stock = await itemDataSvc.getItemQutityObj(_id)
  const latest = stock?.batches.at(-1)
  if (!stock || !latest) {
    loggerSvc.error(`No batch of ${_id} to book on`)
    throw `${name} has no batch. Nothing was booked.`
  }
  if (stock.hasVariants)
    throw `${name} has variants. To change the stock of one, open the item under "Items" and press "Update".`
  const item = { _id, baseUnitId, item_id: id }
  return isWastage
    ? stockUtils.getBatchesList(item, stock, quantity, true, ITEM_FIELDS, BATCH_FIELDS)
    : [stockUtils.fillBatchData(item, latest, quantity, true, ITEM_FIELDS, BATCH_FIELDS)]
}

/** What is to be ordered. The list is stored nowhere: it lasts until it is sent, or the next login. */
import { reactive, toRaw } from 'vue'
import type { AppState } from '../../core/appState'
import type { ReceiveData } from '../serverPurchase'

export interface OrderRow {
  item_id: number
  name: string
  /** In stock. */
  quantity?: number
  /** Free text: "2 boxes" is an order too. */
  receiving_quantity?: number | string
  checked?: boolean
}

declare module '../../core/appState' {
  interface AppState {
    /** In the order in which they were added. */
    OrderItems?: OrderRow[]
  }
}

/** Who gets the order. */
export type OrderSupplier = Pick<ReceiveData, 'supplier' | 'supplier_email' | 'supplier_id' | 'supplier_phone'>

/** Of each list, the items that were taken off it. */
const deletedOf = new WeakMap<OrderRow[], Set<number>>()
/** Of each list, the supplier that was picked for it. A purchase in progress keeps its own. */
const supplierOf = reactive(new WeakMap<OrderRow[], OrderSupplier>())

export function orderList(app: AppState) {
  function rows(): OrderRow[] {
    app.OrderItems ??= []
    return app.OrderItems
  }

  function deleted(): Set<number> {
    const list = toRaw(rows())
    if (!deletedOf.has(list)) deletedOf.set(list, new Set())
    return deletedOf.get(list)!
  }

  /** Rows of their own, one an item. */
  function add(offered: readonly OrderRow[]): void {
    const listed = new Set(rows().map(({ item_id }) => item_id))
    const added = offered.filter(({ item_id }) => !listed.has(item_id) && listed.add(item_id))
    for (const { item_id, name, quantity, receiving_quantity } of added)
      rows().push({ item_id, name, quantity, receiving_quantity })
  }

  return {
    rows,
    add,
    /** What the user has deleted stays out of this order. */
    addLow: (low: readonly OrderRow[]) => add(low.filter(({ item_id }) => !deleted().has(item_id))),
    remove(unwanted: readonly OrderRow[]): void {
      const ids = new Set(unwanted.map(({ item_id }) => item_id))
      for (const id of ids) deleted().add(id)
      rows().splice(0, Infinity, ...rows().filter(({ item_id }) => !ids.has(item_id)))
    },
    supplier: () => supplierOf.get(toRaw(rows())),
    setSupplier: (supplier: OrderSupplier) => void supplierOf.set(toRaw(rows()), supplier),
    clear: () => void (app.OrderItems = [])
  }
}

export const isZero = ({ receiving_quantity }: OrderRow): boolean => Number(receiving_quantity ?? 0) === 0

export function orderMessage(rows: readonly OrderRow[]): string {
  const lines = rows.filter(row => !isZero(row)).map((row, at) => `\n${at + 1}) ${row.name}\t${row.receiving_quantity}`)
  return `Take Order of ${lines.join(',')}`
}

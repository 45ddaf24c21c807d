/** What is to be ordered. The list is stored nowhere: it lasts until it is sent, or the next login. */
import { reactive, toRaw } from 'vue'
import type { ListedItem } from '../../catalogue/itemRecords'
import type { AppState } from '../../core/appState'
import type { ReceiveData } from '../serverPurchase'

export interface OrderRow {
  /** Absent while this device doesn't know an item of this name. */
  item_id?: number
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

/** What tells one item from another. */
export const keyOfRow = ({ item_id, name }: OrderRow): number | string => item_id ?? name

/** The store server need not tell the ids. Of several items with one name, the stock tells which is meant. */
export function findIds(rows: readonly OrderRow[], items: readonly ListedItem[]): void {
  const unknown = rows.filter(({ item_id }) => item_id === undefined)
  if (!unknown.length) return
  const named = new Map<string, ListedItem[]>(unknown.map(({ name }) => [name, []]))
  for (const item of items) named.get(item.name)?.push(item)
  for (const row of unknown) {
    const alike = named.get(row.name)!
    if (!alike.length) continue
    const place = alike.findIndex(({ quantity }) => quantity === row.quantity)
    row.item_id = alike.splice(Math.max(0, place), 1)[0].id
  }
}

/** Who gets the order. */
export type OrderSupplier = Pick<ReceiveData, 'supplier' | 'supplier_email' | 'supplier_id' | 'supplier_phone'>

/** Of each list, the items that were taken off it. */
const deletedOf = new WeakMap<OrderRow[], Set<number | string>>()
/** What a row of a low item has offered to order. A row that still says so was touched by nobody. */
const offeredBy = new WeakMap<OrderRow, OrderRow['receiving_quantity']>()
/** Of each list, the supplier that was picked for it: a purchase that begins meanwhile may be from another. */
const supplierOf = reactive(new WeakMap<OrderRow[], OrderSupplier>())

export function orderList(app: AppState) {
  function rows(): OrderRow[] {
    app.OrderItems ??= []
    return app.OrderItems
  }

  function deleted(): Set<number | string> {
    const list = toRaw(rows())
    if (!deletedOf.has(list)) deletedOf.set(list, new Set())
    return deletedOf.get(list)!
  }

  const isUntouched = (row: OrderRow) =>
    offeredBy.has(toRaw(row)) && !row.checked && row.receiving_quantity === offeredBy.get(toRaw(row))

  /** Rows of their own, one an item. */
  function add(offered: readonly OrderRow[]): void {
    const listed = new Set(rows().map(keyOfRow))
    const added = offered.filter(row => !listed.has(keyOfRow(row)) && listed.add(keyOfRow(row)))
    for (const { item_id, name, quantity, receiving_quantity } of added)
      rows().push({ item_id, name, quantity, receiving_quantity })
  }

  return {
    rows,
    add,
    /** What is low no more goes, unless somebody has touched it. What the user has deleted stays out of this order. */
    offerLow(low: readonly OrderRow[]): void {
      const isLow = new Set(low.map(keyOfRow))
      rows().splice(0, Infinity, ...rows().filter(row => !isUntouched(row) || isLow.has(keyOfRow(row))))
      const listed = rows().length
      add(low.filter(row => !deleted().has(keyOfRow(row))))
      for (const row of rows().slice(listed)) offeredBy.set(toRaw(row), row.receiving_quantity)
    },
    showStock(stockOf: (item_id: number) => number | undefined): void {
      for (const row of rows()) if (row.item_id) row.quantity = stockOf(row.item_id) ?? row.quantity
    },
    remove(unwanted: readonly OrderRow[]): void {
      const keys = new Set(unwanted.map(keyOfRow))
      for (const key of keys) deleted().add(key)
      rows().splice(0, Infinity, ...rows().filter(row => !keys.has(keyOfRow(row))))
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

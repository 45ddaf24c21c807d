/**
 * @unused Tells one listener, once, that the table or order that it watches has changed. Screens follow their table by
 * `liveTable()` of `orderInHand.ts`.
 */
import type { TableNo } from '../tableDocument'
import { compareArray, compareObject } from './compare'
import type { TableEntry } from './tableEntry'

type Reload = (tableNo?: TableNo, orderNo?: number) => void

export interface TableWatch {
  /** Watches one order. */
  setTableChangeListener(tableNo: TableNo, orderNo: number, reload: Reload): void
  /** Watches the whole table, unless an order was named before. */
  setOrderChangeListener(tableNo: TableNo, reload: Reload): void
  setCurrentTableNumber(tableNo: TableNo): void
  setCurrentOrderNumber(orderNo: number): void
  setPouchListener(reload: Reload): void
}

interface Watched {
  tableNo?: TableNo
  orderNo?: number
  reload?: Reload
}

export function tableWatch(): { setters: TableWatch; arrived: (table: TableEntry, before?: TableEntry) => void } {
  let watched: Watched = {}
  const set = (parts: Watched) => void Object.assign(watched, parts)

  return {
    setters: {
      setTableChangeListener: (tableNo, orderNo, reload) => set({ tableNo, orderNo, reload }),
      setOrderChangeListener: (tableNo, reload) => set({ tableNo, reload }),
      setCurrentTableNumber: tableNo => set({ tableNo }),
      setCurrentOrderNumber: orderNo => set({ orderNo }),
      setPouchListener: reload => set({ reload })
    },
    arrived(table, before) {
      const { orderNo, reload, tableNo } = watched
      if (!reload || table.table_no !== tableNo || !hasChanged(table, before, orderNo)) return
      // First: the listener may want to hear of the next change too.
      watched = {}
      reload(tableNo, orderNo)
    }
  }
}

function hasChanged(table: TableEntry, before?: TableEntry, orderNo?: number): boolean {
  if (orderNo === undefined) return !before || !compareArray(before.orders, table.orders)
  const [was, is] = [before, table].map(entry => entry?.orders.find(({ order_no }) => order_no === orderNo))
  return was && is ? !compareObject(was, is) : was !== is
}

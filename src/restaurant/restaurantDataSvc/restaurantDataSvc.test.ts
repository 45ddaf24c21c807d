import { describe, expect, it, vi } from 'vitest'
import { documentFeed } from '../../../test/harness/documentFeed'
import { createTestServices } from '../../../test/harness/testServices'
import type { TableOrder } from '../tableDocument'
import { tablesFound } from '../tableSearch'

function openTables() {
  const feed = documentFeed()
  const { hotelSvc, restaurantDataSvc } = createTestServices({ pouchPreChangesHelper: feed.pouchPreChangesHelper })
  const hand = (document: { _id: string } & Record<string, unknown>) => feed.hand(document)
  const table = (table_no: number | string, orders: TableOrder[] = [], more = {}) =>
    hand({ _id: `table_${table_no}`, table_no, orders, ...more })
  return { tables: restaurantDataSvc, hotelSvc, hand, table }
}

const at = (hour: number, minute: number) => new Date(2026, 10, 25, hour, minute)
const kot = (time: Date | number, customer_id: number | null = null) => ({
  sale_id: 1,
  sale_time: typeof time === 'number' ? time : time.toISOString(),
  customer_id,
  KOT_bill: 0,
  kot_items: [{ item_id: 1, name: 'Kulfi', quantity_purchased: 1, item_unit_price: 100 }]
})
const order = (order_no: number, more: Partial<TableOrder> = {}): TableOrder => ({
  order_no,
  guests: 2,
  parent_order_no: -1,
  reservation_id: '',
  order_desc: '',
  ...more
})

describe('the list of tables', () => {
  it('counts the guests of split orders once, and starts the clock with the earliest KOT', () => {
    const { table, tables } = openTables()
    table(5, [
      order(1),
      order(2, { guests: '3', parent_order_no: 2, Kots: [kot(at(19, 30), 7), kot(+at(9, 5), 8), kot(at(20, 0))] }),
      order(3, { guests: 3, parent_order_no: '2', Kots: [kot(at(19, 45))] })
    ])
    expect(tables.gettablesData()).toMatchObject([
      {
        totGuests: 5,
        sale_time: +at(9, 5),
        orders: [
          { orderTime: 0, customer_id: null },
          { orderTime: '9:5  25/11/2026', customer_id: 8 },
          { orderTime: '19:45  25/11/2026', customer_id: null }
        ]
      }
    ])
  })

  it('keeps the places of tables through an update and a deletion, and tells who draws them', async () => {
    const { table, tables } = openTables()
    const seen: number[][] = []
    for (const number of [1, 2, 3, 2]) table(number)
    await Promise.resolve()
    tables.registerForRenderApply('table', () => seen.push(tables.gettablesData().map(({ index }) => index)))
    table(1, [], { deleted: '1' })
    await Promise.resolve()
    expect(seen).toEqual([[0, 1]])
  })

  it('tells a listener once of its own order, and of nothing else', () => {
    const { table, tables } = openTables()
    const reload = vi.fn()
    table(5, [order(1), order(2)])
    tables.setTableChangeListener(5, 2, reload)
    table(6, [order(2)])
    table(5, [order(1, { guests: 9 }), order(2)])
    expect(reload).not.toHaveBeenCalled()
    table(5, [order(1)])
    table(5, [order(2)])
    tables.setOrderChangeListener(5, reload)
    table(5, [order(2, { Kots: [kot(1)], guests: 4 })])
    expect(reload.mock.calls).toEqual([
      [5, 2],
      [5, undefined]
    ])
  })

  it.each<[object, object, boolean]>([
    [{ a: 1 }, { a: 1.5, b: 2 }, true],
    [{ a: 1 }, { a: 3 }, false],
    [{ a: 1 }, { a: '1' }, false],
    [{ a: { b: [{ c: 'x' }] } }, { a: { b: [{ c: 'y' }] } }, false],
    [{ a: [1, 2] }, { a: [7, 8] }, true],
    [{ a: [1, 2] }, { a: [1] }, false],
    [{ left: 1 }, {}, true]
  ])('compares %j with %j', (reference, instance, isSame) => {
    expect(openTables().tables.compareObject(reference, instance, 1, ['left'])).toBe(isSame)
  })

  it.each([
    ['kulfi', ['G1']],
    ['!KULFI', [5]],
    ['table', [5, 'G1']],
    ['beef', []]
  ])('finds "%s"', (text, found) => {
    const { table, tables } = openTables()
    table(5, [], { _rev: '1-beef' })
    table('G1', [order(1, { Kots: [kot(1)] })])
    expect(tablesFound(tables.gettablesData(), text).map(({ table_no }) => table_no)).toEqual(found)
  })
})

it('lists the bookings of a lodging with the rooms that they hold now', () => {
  const { hand, hotelSvc } = openTables()
  const book = (status: number, ...rooms: number[]) =>
    hand({ _id: 'roomTrans_7', refBookingId: '7', status, roomsInfo: rooms.map(roomId => ({ roomId })) })
  const lists = () => hotelSvc.roomCollections.list.map(({ zero, one }) => `${zero?.join()}|${one?.join()}`)

  hand({ _id: 'room_1', id: 1 })
  book(0, 1, 2)
  hand({ _id: 'room_2', id: 2 })
  expect(lists()).toEqual(['7|', '7|'])
  book(1, 2)
  expect(lists()).toEqual(['|', '|7'])
  book(2, 2)
  expect([lists(), hotelSvc.reservationCollections.list.length]).toEqual([['|', '|'], 0])
})

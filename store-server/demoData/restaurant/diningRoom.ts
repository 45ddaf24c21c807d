/** The tables in the middle of the service. */
import dayjs from 'dayjs'
import type { StoredDocument } from '../../documents'
import { addKot } from '../../restaurant/kotLines'
import { RESERVATION, type ReservationDocument } from '../../restaurant/reservations'
import { addOrder, newTable, type TableDocument } from '../../restaurant/tables'
import { saleLine } from '../../sales/openSale/saleLine'
import type { Books } from '../../sales/storedSale/bookSale'
import type { SettingsDocument } from '../../settings/defaultSettings'
import { dishId } from './menuDocuments'

/** Each KOT: dish to quantity. */
export type Party = [table_no: string, guests: number, minutesAgo: number, ...kots: Record<string, number>[]]

/**
 * Table numbers are strings, as 'G1' shows, and are looked up as such.
 */
const TABLES = { 'Main hall': '11 12 13 14 15 16 17 18', Terrace: '21 22 23 24 25 26', Garden: 'G1' }

/**
 * Table 14 comes twice and so gets two separate orders. Every dish must be on the menu and every
 * table in TABLES.
 */
const PARTIES: Party[] = [
  ['12', 4, 35, { 'Paneer Tikka': 1, 'Fresh Lime Soda': 4 }, { 'Butter Chicken': 2, 'Garlic Naan': 4 }],
  ['14', 2, 20, { 'Masala Dosa': 2, 'Filter Coffee': 2 }],
  ['14', 1, 8, { 'Idli Sambar': 1 }],
  ['21', 3, 70, { 'Chicken Biryani': 3, 'Lager 330 ml': 2 }, { Jalebi: 0.25 }]
]

export async function diningRoom(menu: StoredDocument[], settings: SettingsDocument): Promise<StoredDocument[]> {
  const tables = Object.entries(TABLES).flatMap(([desc, numbers]) => numbers.split(' ').map(no => newTable(no, desc)))
  const table = (number: string) => tables.find(({ table_no }) => table_no === number)!
  // A merge is recorded on both tables: 17 lists 18, and 18 points back to 17.
  table('17').mergeTables = ['18']
  table('18').mergeWith = '17'
  table('21').printedOrders = [1]
  // seat changes the same table objects that are spread here, so their orders are in the result
  // although the tables come first.
  return [...tables, ...(await seat(PARTIES, tables, menu, settings)), ...reservations()]
}

/** Puts the parties' orders on their tables, and gives the documents that their KOTs need besides. */
export async function seat(
  parties: Party[],
  tables: TableDocument[],
  menu: StoredDocument[],
  settings: SettingsDocument
): Promise<StoredDocument[]> {
  // Looked up before the menu, so that a later KOT finds what an earlier one has put.
  const made = new Map<string, StoredDocument>()
  const maindb: Books = {
    get: async id => (made.get(id) ?? menu.find(({ _id }) => _id === id)) as never,
    put: document => void made.set(document._id, document)
  }
  // Takes an entry of a KOT and its index from map, which gives line numbers from 1. The party's
  // quantity replaces any that saleLine sets.
  const lineOf = async ([name, quantity]: [string, number], place: number) => ({
    ...(await saleLine(maindb, settings, { item_id: dishId(name) })),
    quantity,
    line: place + 1
  })
  // Parties and KOTs are awaited one by one, since they share the documents in `made`.
  for (const [table_no, guests, minutesAgo, ...kots] of parties) {
    const table = tables.find(other => other.table_no === table_no)!
    const order = addOrder(table, { guests, order_desc: '', reservation_id: '' })
    for (const [place, dishes] of kots.entries()) {
      const kot = await addKot(
        { maindb, settings },
        { table, order },
        await Promise.all(Object.entries(dishes).map(lineOf))
      )
      // Moves the KOT back in time, later ones less far: for 35 minutes the first was 35 minutes
      // ago, the second 17.5.
      kot.sale_time = +dayjs().subtract(minutesAgo / (place + 1), 'minute')
    }
  }
  return [...made.values()]
}

/** One is running; the other is for later, but still today. */
function reservations(): ReservationDocument[] {
  const hour = dayjs().startOf('hour')
  // At 15:20 this gives 18:00. From 20:00 on, three more hours would run into tomorrow, so it is
  // 23:59. Only the start is kept within today; the end is two hours later.
  const later = hour.hour() < 20 ? hour.add(3, 'hour') : hour.hour(23).minute(59)
  return [
    { table_no: '16', from: hour, contactInfo: '9845012345', Reservation_desc: 'Mr Iyer, 4 guests' },
    { table_no: 'G1', from: later, contactInfo: '9900112233', Reservation_desc: 'Birthday, 8 guests' }
  ].map(({ from, ...details }, place) => ({
    _id: `${RESERVATION}_${place + 1}`,
    reservation_id: place + 1,
    start: +from,
    end: +from.add(2, 'hour'),
    ...details
  }))
}

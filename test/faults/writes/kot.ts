/** A waiter sends dishes to the kitchen, as a table's first order or as more for its open one. */
import type { ItemDocument } from '../../../store-server/documents'
import type { TableDocument } from '../../../store-server/restaurant/tables'
import { newOfType, ofType, sumOf, type Books, type Hands, type Job, type KindOfWrite } from '../kindOfWrite'
import { oneOf } from '../plan'
import { fillCart, type Basket } from './basket'
import { isShown, kotsOf, openTable, ownTables, TABLE_SCREENS, tableNow } from './ownTable'

export const kot: KindOfWrite = {
  name: 'kot',
  tile: 'Restaurant',
  calls: { scan: /sales\/additemRestApi/, completion: /sales\/saveTableOrderRestApi/ },
  screens: TABLE_SCREENS,
  lastQuestion: /^Send Kot/,
  storedText: /The KOT .*(is|may be) stored/,

  // Each job has a table of its own, so its number is enough to tell whose order it is.
  breaches: (books, jobs) => ({
    strayKots: newOfType<TableDocument>(books, 'kot').filter(
      ({ table_no }) => !jobs.some(({ key }) => key === table_no)
    ).length
  }),
  // Stock moves when the bill is paid.
  movements: () => [],

  prepare(documents, random) {
    const addTable = ownTables(documents, random)
    // A dish must have both a sellable mark and no bOTG to be ordered here.
    const dishes = ofType<ItemDocument>(documents, 'item')
      .filter(({ info }) => info.issellable && !info.bOTG)
      .map(({ info, item_id }) => ({ id: item_id, name: info.name, code: String(info.item_number) }))
    return () => {
      // The same dish drawn twice falls together in the Set, so an order has one or two different
      // dishes and the quantity check can go by id.
      const chosen = new Set([oneOf(dishes, random), oneOf(dishes, random)])
      const wanted = [...chosen].map(dish => ({ ...dish, quantity: random() < 0.3 ? 2 : 1 }))
      return kotJob(addTable(random() < 0.5), wanted)
    }
  }
}

function kotJob(table: TableDocument, dishes: Basket): Job {
  // Takes off as many as the table had when the job was made: with two copied ones at first and
  // three in the books, one is the job's own. The table object must therefore stay as prepare left
  // it.
  const own = (books: Books) => kotsOf(tableNow(books, table)).slice(kotsOf(table).length)
  return {
    key: table.table_no,
    earlyScan: dishes[0].code,
    steps: hands => waiterSteps(hands, table, dishes),
    isStored: books => own(books).length > 0,
    // Goods are compared both ways: no line may hold a dish that was not wanted, and each wanted
    // dish must add up to its exact quantity over its lines.
    harm: books => ({
      doubled: own(books).length > 1,
      secondOrder: tableNow(books, table).orders.length > 1,
      wrongGoods: own(books).some(
        ({ kot_items }) =>
          kot_items.some(({ item_id }) => !dishes.some(({ id }) => id === item_id)) ||
          dishes.some(
            ({ id, quantity }) =>
              sumOf(kot_items.filter(({ item_id }) => item_id === id).map(line => line.quantity_purchased)) !== quantity
          )
      )
    })
  }
}

function waiterSteps(hands: Hands, table: TableDocument, dishes: Basket): ReturnType<Job['steps']> {
  const { press } = hands
  /** There is no receipt: that the screen goes back to the tables by itself says that the kitchen has it. */
  let isSent = false

  return {
    async home() {
      // Starting from the home screen means nothing has been sent yet, so the tables screen must
      // open the table and not finish the job.
      isSent = false
      await press(kot.tile)
    },
    tables: async () => (isSent ? hands.finish() : openTable(hands, table)),
    async table({ buttons }) {
      // A window of another table is closed first, or the dishes would go to the wrong guests.
      if (!(await isShown(hands, `Table No ${table.table_no}`))) return press('Close')
      await press(buttons.includes('Update Order') ? 'Update Order' : 'New Order')
    },
    async order(sight) {
      // Seeing the order again takes back an earlier send, until the button is pressed anew.
      isSent = false
      if (hands.isStuck() || !(await isShown(hands, `Table ${table.table_no}`))) return hands.startAnew(sight)
      if (!(await fillCart(hands, dishes, sight))) return
      // Set before the press: if that throws although the order went out, the tables screen still
      // finishes the job instead of ordering a second time.
      isSent = true
      await hands.pressToAsk('SEND TO KITCHEN')
    }
  }
}

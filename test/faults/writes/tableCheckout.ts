/** A table pays what its KOTs hold, by Quick Pay or by way of its bill. */
import { TAX_PROFILE } from '../../../store-server/demoData/restaurant/menuDocuments'
import type { ItemDocument } from '../../../store-server/documents'
import type { TableDocument, TableOrder } from '../../../store-server/restaurant/tables'
import type { Sight } from '../inPage'
import { differs, newOfType, ofType, sumOf, type Books, type Hands, type Job, type KindOfWrite } from '../kindOfWrite'
import { oneOf } from '../plan'
import { isCharged, priceList } from '../priceList'
import { isShown, kotsOf, openTable, ownTables, TABLE_SCREENS, tableNow } from './ownTable'
import { newSales, saleBreaches, saleMovements } from './saleBooks'

const WAYS = ['Cash', 'Debit Card']

/**
 * A paid table leaves a checkoutOrder document, and only those that are new in the books count
 * here.
 */
const paidOrders = (books: Books) => newOfType<TableDocument & { order: TableOrder }>(books, 'checkoutOrder')

/**
 * Finds the sales that belong to a table by way of its checkout orders: an order with invoice_id
 * 12 leads to the sale with _id sale_12. A new sale that no checkout order points to belongs to no
 * table, and so ends up in straySales.
 */
function salesOf(books: Books, table_no: string) {
  const ids = paidOrders(books).flatMap(paid => (paid.table_no === table_no ? `sale_${paid.order.invoice_id}` : []))
  return newSales(books).filter(({ head }) => ids.includes(head._id))
}

export const tableCheckout: KindOfWrite = {
  name: 'table',
  tile: 'Restaurant',
  calls: { payment: /sales\/add_paymentRestApi/, completion: /(quickSale|completeTakeOrder)RestApi/ },
  screens: TABLE_SCREENS,
  storedText: /The sale .*(is|may be) stored/,

  // Each job's key is its table number, which is what salesOf looks for. With five new sales, four
  // of them traced to the jobs' tables, one is stray.
  breaches: (books, jobs) => ({
    straySales: newSales(books).length - sumOf(jobs.map(({ key }) => salesOf(books, key).length)),
    invoiceNumbers: saleBreaches(books, []).invoiceNumbers
  }),
  movements(books) {
    // Movements of prepared items are left out. The match is by the name inventory_ plus item_id,
    // so it holds only while movements name their stock that way.
    const cooked = ofType<ItemDocument>(books.after, 'item').filter(({ info }) => info.isprepared)
    return saleMovements(books).filter(({ of }) => !cooked.some(({ item_id }) => of === `inventory_${item_id}`))
  },

  prepare(documents, random) {
    const addTable = ownTables(documents, random)
    const { paidFor } = priceList(documents, TAX_PROFILE)
    return fault => {
      const table = addTable(true)
      const dishes = kotsOf(table).flatMap(({ kot_items }) => kot_items)
      // The total is worked out before the cashier begins, so the sale is later held against the
      // table's KOTs and not against what the screen said.
      const total = paidFor(
        dishes.map(({ item_id, quantity_purchased }) => ({ id: item_id, quantity: quantity_purchased }))
      )
      // A fault in the payment step needs a named way, because the payment write is made in pay,
      // on the road through the bill. Other jobs get the empty way, which is Quick Pay, about half
      // the time.
      return checkoutJob(table, total, fault?.step !== 'payment' && random() < 0.5 ? '' : oneOf(WAYS, random))
    }
  }
}

/** Without a way of paying: Quick Pay. */
function checkoutJob(table: TableDocument, total: number, way: string): Job {
  const served = kotsOf(table).flatMap(({ kot_items }) => kot_items)
  // A dish may stand in several KOTs: 2 in one and 1 in another give 3, which is what the sale has
  // to hold.
  const servedOf = (id: number) =>
    sumOf(served.filter(({ item_id }) => item_id === id).map(line => line.quantity_purchased))
  const own = (books: Books) => salesOf(books, table.table_no)
  // Filled by the receipt step and read by harm, so both must share this one array.
  const receipts: string[] = []
  return {
    key: table.table_no,
    earlyScan: served[0].name,
    steps: hands => cashierSteps(hands, table, way, receipts),
    isStored: books => own(books).length > 0,
    // Without a stored sale nothing here is harm, except a receipt that was shown: its number then
    // fits no sale. paidTwice compares the payments with the sale's own total, wrongAmount that
    // total with the KOTs.
    harm: books => ({
      doubled: own(books).length > 1,
      paidTwice: own(books).some(({ head, paid }) => differs(paid, Number(head.total))),
      wrongAmount: own(books).some(({ head }) => !isCharged(head.total, total)),
      wrongGoods: own(books).some(sale =>
        served.some(({ item_id }) => differs(sale.quantityOf(item_id), servedOf(item_id)))
      ),
      wrongReceipt: receipts.some(text => !own(books).some(({ head }) => text.includes(`No.: ${head.num}`))),
      paidButOpen: own(books).length > 0 && tableNow(books, table).orders.length > 0
    })
  }
}

/**
 * Each step decides from what is on the screen now and not from what was pressed before, so the
 * same steps serve after a restart.
 */
function cashierSteps(hands: Hands, table: TableDocument, way: string, receipts: string[]): ReturnType<Job['steps']> {
  const { page, press } = hands

  // Takes several rounds, one press in each: Cash until its button reads Cash*, then the button
  // beginning with All: until Pay is there, then Pay itself as the payment write.
  async function pay({ buttons }: Sight): Promise<void> {
    if (!buttons.includes(`${way}*`)) return press(way)
    if (!buttons.includes('Pay')) return press(buttons.find(name => name.startsWith('All:'))!)
    await hands.pressToWrite('Pay', 'payment')
  }

  return {
    tables: () => openTable(hands, table),
    async table({ buttons }) {
      const isOwn = await isShown(hands, `Table No ${table.table_no}`)
      if (isOwn && buttons.includes('Update Order')) return press('Update Order')
      // A table that is free has paid.
      if (isOwn) hands.finish()
      // Reached for a free table, which ends the job, and for somebody else's table, which is
      // merely closed.
      await press('Close')
    },
    async order(sight) {
      const has = (button: string) => sight.buttons.includes(button)
      // Comes before any press, so that no other table's order is paid by mistake.
      if (hands.isStuck() || !(await isShown(hands, `Table ${table.table_no}`))) return hands.startAnew(sight)
      if (has('Check Out')) return hands.pressToAsk('Check Out')
      // Change due means that more was tendered than is owed, so the payment is taken back before
      // going on.
      if (has('Next')) return press(sight.text.includes('Change Due') ? `Cancel ${way}` : 'Next')
      if (has('Make Payments')) return press('Make Payments')
      if (sight.text.includes('Amount Tendered')) return pay(sight)
      // None of the later stages is on the screen, so the order is still to be billed or paid from
      // the menu.
      await press('More actions')
      await page.getByText(way ? 'Make Bill' : 'Quick Pay').click()
    },
    async receipt({ text }) {
      // The text is kept before the window closes, as harm looks in it for the sale's number.
      receipts.push(text)
      hands.finish()
      await press('Close')
    }
  }
}

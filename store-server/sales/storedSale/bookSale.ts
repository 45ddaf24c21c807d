import type { CustomerDocument, InventoryDocument } from '../../documents'
import type { DocumentStore } from '../../documentStore'
import { roundFinely } from '../../../src/common/numbers/rounding'
import type { OpenSale, SaleLine } from '../openSale/openSale'
import type { SaleDocument } from './saleDocument'
import { putBackInStock, takeFromStock, type Booking } from './stock'

/** All that booking needs of the database, so that sales can also be booked in memory. */
export type Books = Pick<DocumentStore, 'get' | 'put'>

/** What a sale changes besides its own document: stock, and what is known of its customer. */
export async function bookSale(maindb: Books, sale: OpenSale, credit: number, booking: Booking): Promise<void> {
  await changeInventories(maindb, sale.lines, (inventory, line) => takeFromStock(inventory, line, booking))
  await changeCustomer(maindb, sale, credit, booking.time)
}

/** `sale` is the stored sale as it was reopened, before anybody changed it. */
export async function undoBooking(maindb: Books, stored: SaleDocument, sale: OpenSale): Promise<void> {
  await changeInventories(maindb, sale.lines, (inventory, line) => putBackInStock(inventory, line, stored._id))
  await changeCustomer(maindb, sale, -(sale.edited?.credit ?? 0))
}

async function changeInventories(
  maindb: Books,
  lines: SaleLine[],
  change: (inventory: InventoryDocument, line: SaleLine) => void
) {
  for (const item_id of new Set(lines.map(line => line.item_id))) {
    const inventory = await maindb.get<InventoryDocument>(`inventory_${item_id}`)
    if (!inventory) continue
    for (const line of lines.filter(line => line.item_id === item_id)) change(inventory, line)
    maindb.put(inventory)
  }
}

async function changeCustomer(maindb: Books, { customer_id }: OpenSale, credit: number, visit = 0): Promise<void> {
  const customer = customer_id && (await maindb.get<CustomerDocument>(`customer_${customer_id}`))
  if (!customer) return
  customer.credit_balance = roundFinely((Number(customer.credit_balance) || 0) + credit)
  customer.lastTS = String(Math.max(Number(customer.lastTS) || 0, visit))
  maindb.put(customer)
}

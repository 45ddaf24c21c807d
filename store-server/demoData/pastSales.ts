import type { CustomerDocument, ItemDocument, StoredDocument } from '../documents'
import { creditOf, newSale, SALE_ON_CREDIT, type OpenSale, type SaleLine } from '../sales/openSale/openSale'
import { amountsOf, roundingOf } from '../sales/openSale/saleAnswer'
import { bookSale, type Books } from '../sales/storedSale/bookSale'
import { saleDocument, type SaleDocument } from '../sales/storedSale/saleDocument'
import { defaultSettings } from '../settings/defaultSettings'
import { filledCart, offeredLines } from './carts'
import { DAY_MS, saleTime, STOCK_COUNTED_DAYS_AGO } from './dates'
import { employeeDocument } from './employees'
import { randomNumbers } from './random'

const SALES_FOR_ONE_ON_CREDIT = 50
const SALES_WITH_CUSTOMER_SHARE = 0.3
const PAYMENT_TYPES = ['Cash', 'Cash', 'Cash', 'Debit Card', 'Credit Card']

const settings = defaultSettings('')
const sellers = [2, 3, 4].map(number => employeeDocument(number, 'retail'))

export interface PastSales {
  sales: number
  /** The number of the shop's last sale. */
  after: number
  today: number
  items: ItemDocument[]
  customers: CustomerDocument[]
  /** The inventories and customers that the sales change. */
  changed: Map<string, StoredDocument>
}

/** What the shop sold up to yesterday evening, stored by the same rules as a sale at the counter. */
export async function* pastSales({ sales, after, today, items, customers, changed }: PastSales): AsyncGenerator<SaleDocument> {
  const books: Books = { get: async id => changed.get(id) as never, put: document => void changed.set(document._id, document) }
  const offered = await offeredLines(items, settings)
  const debtors = customers.filter(({ allow_credit }) => allow_credit)
  const random = randomNumbers(after)
  const pick = <Value>(list: Value[]) => list[Math.floor(random() * list.length)]

  for (let index = 0; index < sales; index++) {
    const isOnCredit = index % SALES_FOR_ONE_ON_CREDIT === 0 && debtors.length > 0
    const visitor = random() < SALES_WITH_CUSTOMER_SHARE ? pick(customers) : undefined
    const customer = isOnCredit ? debtors[(index / SALES_FOR_ONE_ON_CREDIT) % debtors.length] : visitor
    const sale = paidSale(filledCart(offered, random), isOnCredit ? SALE_ON_CREDIT : pick(PAYMENT_TYPES), customer)
    yield await storedSale(sale, after + index + 1, { time: saleTime(index, sales, today), today, customer, books })
  }
}

function paidSale(lines: SaleLine[], payment_type: string, customer?: CustomerDocument): OpenSale {
  const bLocalTax = !customer || customer.state_name === settings.ownersInfo.state
  const sale: OpenSale = { ...newSale(), lines, lastLine: lines.length, bLocalTax, customer_id: customer?.person_id }
  const { total } = amountsOf(sale, settings)
  const isBeyondLimit = payment_type === SALE_ON_CREDIT && total + (customer?.credit_balance ?? 0) > (customer?.credit_limit ?? 0)
  return { ...sale, payments: [{ payment_type: isBeyondLimit ? 'Cash' : payment_type, payment_amount: total }] }
}

interface Occasion {
  time: number
  today: number
  customer?: CustomerDocument
  books: Books
}

async function storedSale(sale: OpenSale, sale_id: number, { time, today, customer, books }: Occasion): Promise<SaleDocument> {
  const { prefix } = settings.invoiceDefaultCheckpoint
  const number = { sale_id, num: sale_id, prefix, invoiceCheckpoint: Number(settings.invoiceCurrentCheckpoint) }
  const details = { sale_time: time, comment: '', checkNo: '', vehicle_phNo: '', vehicleNo: '', state_name: '' }
  const employee = sellers[sale_id % sellers.length]
  const document = saleDocument(sale, { number, details, employee, customer, settings })
  const isInStockCount = time < today - STOCK_COUNTED_DAYS_AGO * DAY_MS
  const booking = { saleId: document._id, invoice: `${prefix}${sale_id}`, time, user: employee.name }
  await bookSale(books, isInStockCount ? { ...sale, lines: [] } : sale, creditOf(sale.payments), roundingOf(settings), booking)
  return document
}

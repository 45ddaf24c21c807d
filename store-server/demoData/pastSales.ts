import type { CustomerDocument, ItemDocument, StoredDocument } from '../documents'
import { creditOf, newSale, SALE_ON_CREDIT, type OpenSale } from '../sales/openSale/openSale'
import { amountsOf } from '../sales/openSale/saleAnswer'
import { bookSale, type Books } from '../sales/storedSale/bookSale'
import { saleDocument, type Checkout, type SaleDocument } from '../sales/storedSale/saleDocument'
import { filledCart, offeredLines } from './carts'
import { saleTime } from './dates'
import { employeeDocument } from './employees'
import { randomNumbers } from './random'
import { demoSettings } from './settings'
import { specialSales } from './specialSales'

const SALES_FOR_ONE_ON_CREDIT = 50
const SALES_WITH_CUSTOMER_SHARE = 0.3
export const PAYMENT_TYPES = ['Cash', 'Cash', 'Cash', 'Debit Card', 'Credit Card']

/**
 * The percent off the first line, by how many sales were made after it: so last week's reports show discounts.
 * These sales are paid with notes, so they have change too.
 */
const DISCOUNTS = new Map([
  [4, 5],
  [15, 10],
  [16, 10],
  [27, 12.5]
])
const NOTE = 100
const REJECTED_BEFORE_LAST = 6

const settings = demoSettings()
const sellers = [2, 3, 4].map(number => employeeDocument(number, 'retail'))

export interface PastSales {
  sales: number
  /** The number of the shop's last sale. */
  after: number
  /** First millisecond of the day. */
  today: number
  /** When each of them was made; absent: spread over the days before today. */
  times?: number[]
  items: ItemDocument[]
  customers: CustomerDocument[]
  /** The inventories and customers that the sales change. */
  changed: Map<string, StoredDocument>
}

/** What the shop sold up to yesterday evening, by the same rules as at the counter. */
export async function* pastSales({
  sales,
  after,
  today,
  times,
  items,
  customers,
  changed
}: PastSales): AsyncGenerator<SaleDocument> {
  const books: Books = {
    get: async id => changed.get(id) as never,
    put: document => void changed.set(document._id, document)
  }
  const offered = await offeredLines(items, settings)
  // They are the last sales of a shop's first run.
  const special = after ? [] : await specialSales(items, changed, settings)
  const debtors = customers.filter(({ allow_credit }) => allow_credit)
  const random = randomNumbers(after)
  const pick = <Value>(list: Value[]) => list[Math.floor(random() * list.length)]

  for (let index = 0; index < sales; index++) {
    const debtor =
      index % SALES_FOR_ONE_ON_CREDIT ? undefined : debtors[(index / SALES_FOR_ONE_ON_CREDIT) % debtors.length]
    const buyer = debtor ?? (random() < SALES_WITH_CUSTOMER_SHARE ? pick(customers) : undefined)
    const customer = buyer && buyer.person_id < saleTime(index, sales, today) ? buyer : undefined
    const beforeLast = after ? Infinity : sales - 1 - index
    const sale: OpenSale = {
      ...newSale(),
      lines: filledCart(offered, random),
      bLocalTax: isLocal(customer),
      customer_id: customer?.person_id,
      ...special[index - sales + special.length]
    }
    const discount = DISCOUNTS.get(beforeLast)
    if (discount) Object.assign(sale.lines[0], { discount, discountBy: 'percent' })
    const amounts = amountsOf(sale, settings)
    const payment_type = debtor && canOwe(debtor, amounts.total) ? SALE_ON_CREDIT : pick(PAYMENT_TYPES)
    sale.payments = [{ payment_type, payment_amount: amounts.total }]
    if (discount) sale.payments = [{ payment_type: 'Cash', payment_amount: Math.ceil(amounts.total / NOTE) * NOTE }]

    const checkout = checkoutOf(after + index + 1, times?.[index] ?? saleTime(index + random(), sales, today), customer)
    const bRejected = beforeLast === REJECTED_BEFORE_LAST && !debtor
    const document = { ...saleDocument(sale, checkout, amounts), ...(bRejected && { bRejected }) }
    if (!bRejected) await book(sale, checkout, books)
    yield document
  }
}

const isLocal = (customer?: CustomerDocument) => !customer || customer.state_name === settings.ownersInfo.state

const canOwe = ({ credit_balance = 0, credit_limit = 0 }: CustomerDocument, amount: number) =>
  credit_balance + amount <= credit_limit

export function checkoutOf(sale_id: number, sale_time: number, customer?: CustomerDocument): Checkout {
  const { prefix } = settings.invoiceDefaultCheckpoint
  return {
    number: { sale_id, num: sale_id, prefix, invoiceCheckpoint: Number(settings.invoiceCurrentCheckpoint) },
    details: { sale_time, comment: '', checkNo: '', vehicle_phNo: '', vehicleNo: '', state_name: '' },
    employee: sellers[sale_id % sellers.length],
    customer,
    settings
  }
}

const book = (sale: OpenSale, { number, details, employee }: Checkout, books: Books): Promise<void> =>
  bookSale(books, sale, creditOf(sale.payments), {
    saleId: `sale_${number.sale_id}`,
    invoice: `${number.prefix}${number.num}`,
    time: details.sale_time,
    user: employee.name
  })

/** Stored sales and purchases for tests of what comes after them, made by the store server's own calls. */
import { onTestFinished } from 'vitest'
import { BY_HAND } from '../../store-server/plain/habits'
import { startTestShop } from './testShop'
import type { StoreServer, StoreServerOptions } from '../../store-server/storeServer'
import { unitsOfLot } from '../../src/catalogue/lots'
import type { ItemDocument } from '../../src/catalogue/itemDocuments'
import { signIn, type Call } from './testClient'

export interface Bill {
  /** What is sent to add each; a sale's `quantity`, `price` and `discount` are set afterwards. */
  lines: ({ item: number; quantity?: number } & Record<string, unknown>)[]
  person?: number
  /** On the whole bill. A sale takes the method from the settings. */
  discount?: { value: number; bPercent: boolean; method?: 'onTotal' | 'onTaxable' }
  /** The rest is paid in cash. */
  credit?: number | 'all'
  time?: number
}

export interface Trade {
  server: StoreServer
  /** Gives the answer; a refusal is thrown. */
  done<Answer = Record<string, unknown>>(...call: Parameters<Call>): Promise<Answer>
  /** Both give the number of the stored bill. */
  sell(bill: Bill): Promise<number>
  buy(bill: Bill): Promise<number>
  document<Doc extends object = Record<string, unknown>>(id: string): Promise<Doc>
}

export const SUPPLIER = 7

/** The shop that can be added up in the head, with a supplier who gives credit. It ends with the test. */
export async function smallTrade(options?: StoreServerOptions): Promise<Trade> {
  const server = await startTestShop(options)
  onTestFinished(() => server.close())
  const credit = { allow_credit: 'Allow', credit_limit: 10_000, credit_balance: 0 }
  const names = { first_name: 'Sam', last_name: 'Hill', company_name: 'Hill Farms', phone_number: '8800000001' }
  await server.databases.maindb.put({ _id: `supplier_${SUPPLIER}`, person_id: SUPPLIER, ...names, ...credit })
  return tradeAt(server)
}

export async function tradeAt(server: StoreServer): Promise<Trade> {
  const call = await signIn({ url: server.url, headers: BY_HAND })

  async function done<Answer>(...request: Parameters<Call>): Promise<Answer> {
    const { body, status } = await call(...request)
    if (status !== 200 || typeof body === 'string' || body.error) throw new Error(JSON.stringify(body))
    return body as Answer
  }

  async function pay(key: string, total: number, creditType: string, { credit = 0 }: Bill): Promise<void> {
    const owed = credit === 'all' ? total : credit
    if (owed) await done('post', key, { payment_type: creditType, amount_tendered: owed })
    if (total > owed) await done('post', key, { payment_type: 'Cash', amount_tendered: total - owed })
  }

  const document: Trade['document'] = id => server.databases.maindb.get(id)

  /** Only what differs has to be named in a test. */
  async function inAllUnits({ unitsInfo, ...line }: Bill['lines'][number]) {
    if (!unitsInfo) return line
    const lot = { batchId: '', expiry: '', attributeInfo: {}, ...line }
    return {
      ...line,
      unitsInfo: { ...unitsOfLot(await document<ItemDocument>(`item_${line.item}`), lot), ...unitsInfo }
    }
  }

  return {
    server,
    done,
    document,

    async sell(bill) {
      for (const { quantity, price, discount, ...line } of bill.lines) {
        const { cart } = await done<{ cart: { line: number }[] }>('post', 'sales/additemRestApi', line)
        const added = cart.reduce((last, one) => (one.line > last.line ? one : last))
        if (quantity || price || discount)
          await done('post', 'sales/editItemRestApi', {
            ...added,
            quantity: quantity ?? 1,
            ...(price ? { price } : {}),
            ...(discount ? { discount } : {})
          })
      }
      if (bill.person) await done('post', 'sales/addCustomer2SaleRestApi', { customer_id: bill.person })
      if (bill.discount) await done('post', 'sales/setGlobalDiscount', bill.discount)
      const { total } = await done<{ total: number }>('get', 'sales/getSalesRestApi')
      await pay('sales/add_paymentRestApi', total, 'Sale on credit', bill)
      const timeStamp = new Date(bill.time ?? Date.now()).toISOString()
      return (await done<{ sale_id: number }>('post', 'sales/completeSaleRestApi', { timeStamp })).sale_id
    },

    async buy(bill) {
      for (const line of bill.lines) await done('put', 'receivings/additem2ReceivingsRestApi', await inAllUnits(line))
      if (bill.person) await done('put', 'receivings/addSupplier2RecRestApi', { supplier_id: bill.person })
      if (bill.discount) await done('post', 'receivings/setGlobalDiscount', { params: bill.discount })
      const { total } = await done<{ total: number }>('get', 'receivings/getReceivingsRestApi')
      await pay('receivings/add_paymentRestApi', total, 'Purchase On Credit', bill)
      return Number((await done<{ receiving_id: number }>('put', 'receivings/completeReceiveRestApi', {})).receiving_id)
    }
  }
}

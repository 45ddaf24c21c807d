import { expect, it } from 'vitest'
import { signIn } from '../../test/harness/testClient'
import { SALT, stockKeyOf } from '../../test/harness/testShop'
import { smallTrade, type Trade } from '../../test/harness/trade'
import { soldQuantities } from '../../src/reports/stock/stockFigures'
import { DAY_MS } from '../demoData/dates'
import type { InventoryDocument, ItemDocument } from '../documents'
import { defaultSettings } from '../settings/defaultSettings'

const SOLD_SINCE = 20_000
const LAST_YEAR = Date.now() - 365 * DAY_MS

/** As an earlier version left it: with a movement for each sale. */
async function sellSalt({ server, document }: Trade, times: number): Promise<void> {
  const stock = await document<InventoryDocument>(`inventory_${SALT}`)
  const [sale] = Object.values(stock.transactions)
  for (let number = 1; number <= times; number++)
    stock.transactions[`sale_${number + 100}_1`] = {
      ...sale,
      trans_date: LAST_YEAR + number * 1000,
      trans_comment: `INV${number + 100}`,
      trans_inventory: -1
    }
  stock.quantity -= times
  stock.stock[stockKeyOf(SALT)].quantity -= times
  await server.databases.maindb.put(stock)
}

it('a stock document stays small, whatever was sold, and reports, returns and rejected bills stay right', async () => {
  const trade = await smallTrade()
  const { server, done, document, sell, buy } = trade
  const stock = () => document<InventoryDocument>(`inventory_${SALT}`)
  const [returned, rejected] = [
    await sell({ lines: [{ item: SALT, quantity: 3 }], time: LAST_YEAR }),
    await sell({ lines: [{ item: SALT, quantity: 2 }], time: LAST_YEAR })
  ]
  await sellSalt(trade, SOLD_SINCE)

  async function figures() {
    const { quantity, transactions, ...rest } = await stock()
    const movements = Object.values(transactions)
    expect(movements.length).toBeLessThan(60)
    expect(movements.reduce((sum, { trans_inventory }) => sum + trans_inventory, 50)).toBe(quantity)
    const { invoiceDefaultCheckpoint } = defaultSettings('')
    return { quantity, sold: soldQuantities({ invoiceDefaultCheckpoint })({ quantity, transactions, ...rest }) }
  }
  await buy({ lines: [{ item: SALT, quantity: 1 }] })
  await sell({ lines: [{ item: SALT, quantity: 1 }] })
  expect(await figures()).toEqual({ quantity: 45 - SOLD_SINCE, sold: 6 + SOLD_SINCE })
  const all = Object.values((await stock()).transactions)
  expect(all).toContainEqual(
    expect.objectContaining({ trans_comment: 'INV20052 and earlier', trans_inventory: -19957 })
  )

  await (
    await signIn(server)
  )('put', 'sales/rejectSale', { saleId: rejected })
  expect(await figures()).toEqual({ quantity: 47 - SOLD_SINCE, sold: 4 + SOLD_SINCE })
  const payments = [{ payment_type: 'Cash', payment_amount: 20 }]
  const items = [{ line: 1, unitId: 1, quantity: 1 }]
  await done('post', 'sales/completeReturn', { parentId: returned, items, total: 20, comment: 'Torn', payments })
  expect(await figures()).toEqual({ quantity: 48 - SOLD_SINCE, sold: 3 + SOLD_SINCE })
})

it('a dish that once was sold from stock puts nothing there when it comes back or its bill is deleted', async () => {
  const trade = await smallTrade({ appType: 'restaurant' })
  const { done, document, sell, server } = trade
  await sell({ lines: [{ item: SALT }] })
  await sellSalt(trade, 60)
  await sell({ lines: [{ item: SALT }] })
  const item = await document<ItemDocument>(`item_${SALT}`)
  item.info.ItemType = 'Prepared'
  await server.databases.maindb.put(item)

  const [deleted, returned] = [await sell({ lines: [{ item: SALT }] }), await sell({ lines: [{ item: SALT }] })]
  await done('get', `sales/deleteSaleRestApi?sale_id=${deleted}`)
  const payments = [{ payment_type: 'Cash', payment_amount: 20 }]
  const items = [{ line: 1, unitId: 1, quantity: 1 }]
  await done('post', 'sales/completeReturn', { parentId: returned, items, total: 20, comment: 'Cold', payments })
  expect(await document(`inventory_${SALT}`)).toMatchObject({ quantity: -12 })
})

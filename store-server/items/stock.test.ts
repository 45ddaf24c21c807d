import { expect, it } from 'vitest'
import { signIn } from '../../test/harness/testClient'
import { SALT, stockKeyOf } from '../../test/harness/testShop'
import { smallTrade } from '../../test/harness/trade'
import { soldQuantities } from '../../src/reports/stock/stockFigures'
import { DAY_MS } from '../demoData/dates'
import type { InventoryDocument } from '../documents'
import { defaultSettings } from '../settings/defaultSettings'

const SOLD_SINCE = 20_000

it('a stock document stays small, whatever was sold, and reports, returns and rejected bills stay right', async () => {
  const { server, done, document, sell, buy } = await smallTrade()
  const stock = () => document<InventoryDocument>(`inventory_${SALT}`)
  const lastYear = Date.now() - 365 * DAY_MS
  const [returned, rejected] = [
    await sell({ lines: [{ item: SALT, quantity: 3 }], time: lastYear }),
    await sell({ lines: [{ item: SALT, quantity: 2 }], time: lastYear })
  ]
  // As an earlier version left it: with a movement for each sale.
  const before = await stock()
  const [sale] = Object.values(before.transactions)
  for (let number = 1; number <= SOLD_SINCE; number++)
    before.transactions[`sale_${number + 100}_1`] = {
      ...sale,
      trans_date: lastYear + number * 1000,
      trans_comment: `INV${number + 100}`,
      trans_inventory: -1
    }
  before.quantity -= SOLD_SINCE
  before.stock[stockKeyOf(SALT)].quantity -= SOLD_SINCE
  await server.databases.maindb.put(before)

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

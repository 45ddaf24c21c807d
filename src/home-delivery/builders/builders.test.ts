import dayjs from 'dayjs'
import { expect, it } from 'vitest'
import { serverForTests, signedInDevice } from '../../../test/harness/openScreen'
import type { FormItem } from './deliverySale'
import { isWithinCreditLimit } from './homeDeliveryHelper'
import { checkExpiryDate, checkLowInventory, getAllUniqueDetailsUsedInSale } from './saleLines'

const shop = serverForTests()

async function building() {
  const { services } = await signedInDevice({ shop })
  const { itemDataSvc, homeDeliveryHelper, homeDeliveryLogic2: logic } = services
  const { _id } = itemDataSvc.fullItemsCollection.find(({ name }) => name === 'Green Tea, 25 bags')!
  const tea = { ...(await itemDataSvc.getFullItemJson(_id))!, hasBatchNumber: false }
  const stock = await itemDataSvc.getLatestBatchForItemId(tea.item_id)
  const sale = homeDeliveryHelper.initializeHDDoc().saleDoc
  const lines = () => sale.sale_items.map(({ line, quantity_purchased }) => `${line}x${quantity_purchased}`).join(' ')
  return { services, logic, tea, stock, sale, lines }
}

it('adds, raises, lowers and removes lines, and gives no number twice', async () => {
  const { lines, logic, sale, stock, tea } = await building()
  const phone: FormItem = { ...tea, item_id: 0, imeiCount: 1 }
  const unit = { serialnumber: 'S1', imeiNumbers: ['35'] }
  const steps: [() => unknown, string][] = [
    [() => logic.addItem2Cart(tea, sale), '1x1'],
    [() => logic.addItem2Cart(tea, sale), '1x2'],
    [() => logic.addItem2Cart({ ...tea, hasVariants: true }, sale), '1x2'],
    [() => logic.addItemByStockKey2Cart(phone, stock, sale), '1x2'],
    [() => logic.addItemByStockKey2Cart(tea, { ...stock, stockKey: 'other' }, sale), '1x2 2x1'],
    [() => logic.decrement(sale.sale_items, 1), '1x2'],
    [() => logic.addItemBySockKeyUniqueDetailInfo2Cart(phone, stock, unit, sale), '1x2 3x1'],
    [() => [0, 1].forEach(index => logic.increment(sale.sale_items, index)), '1x3 3x1'],
    [() => logic.decrement(sale.sale_items, 1), '1x3 3x1'],
    [() => ((sale.sale_items[1].quantity_purchased = 5), logic.edit(sale.sale_items, 1)), '1x3 3x1'],
    [() => logic.delete(sale.sale_items, 0), '3x1']
  ]
  for (const [step, after] of steps) {
    await step()
    expect(lines()).toBe(after)
  }
  getAllUniqueDetailsUsedInSale(sale)
  expect(sale.ui).toMatchObject({ allSerialnumbers: ['S1'], allIMEINumbers: ['35'] })
})

it('a line has its profile’s price and the percent of its discount', async () => {
  const { logic, sale, services, stock, tea } = await building()
  const { id, discount } = services.AppSettingDataSvc.getAllDiscounts().find(({ id, discount }) => id !== discount)!
  const prices = stock.unitsInfo[tea.defaultSellingUnitId].pProfilesData[sale.sales_info.pProfileId!]
  prices.discountId = id
  logic.addItemByStockKey2Cart(tea, stock, sale)
  expect(sale.sale_items).toMatchObject([
    { name: tea.name, sellingPrice: prices.sellingPrice, discount_percent: discount }
  ])
  expect(sale.sales_info.employee_id).toBe('admin')
  expect(sale.fullInfo.employeeFullName).toMatch(/^\S+$/)
})

it('warns of low stock, of expiry and of the credit limit', async () => {
  const { services, tea } = await building()
  const spare = tea.quantity - tea.reorderLevel!
  const warnings = [spare, tea.quantity, tea.quantity + 1].map(asked => checkLowInventory(services, tea.item_id, asked))
  expect(await Promise.all(warnings)).toEqual([
    '',
    expect.stringContaining('Reorder Level'),
    expect.stringContaining('Zero')
  ])

  const expiring = (days: number) =>
    checkExpiryDate({ hasExpiryDate: true }, { expiry: dayjs().add(days, 'day').toISOString() })
  expect([0, -1].map(expiring)).toEqual(['', 'Stock Expired.'])

  const debtor = { credit_balance: 900, credit_limit: 1000 }
  expect([60, 61].map(credit => isWithinCreditLimit(debtor, 40, credit))).toEqual([true, false])
  const payments = ['Cash', 'Sale on credit'].map((payment_type, index) => ({
    payment_type,
    payment_amount: 10 + index
  }))
  expect(services.homeDeliveryHelper.getTotalCreditAmt(payments)).toBe(11)
})

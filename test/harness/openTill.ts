/** For tests: the sales screen in the demonstration shop, with goods that one scan sells. */
import { demoDocuments } from '../../store-server/demoData'
import type { ServerSale } from '../../src/cart/serverSale'
import type { SalesScreen } from '../../src/sales/SalesCntrlr'
import { openScreen, type DeviceOptions, type TestDevice } from './openScreen'
import { waitUntil } from './patience'
import { goodsToScan, type Goods } from './scannedGoods'

export interface TestTill extends TestDevice {
  screen: SalesScreen
  goods: Goods[]
  sale(): ServerSale
  /** Scans that one of the goods, and waits for its line. */
  scan(index: number): Promise<void>
}

let demoGoods: Goods[] | undefined

export async function openTill(options: DeviceOptions = {}): Promise<TestTill> {
  const goods = (demoGoods ??= goodsToScan((await demoDocuments()).maindb!))
  const device = await openScreen<SalesScreen>('app.sales', options)
  const sale = () => device.screen.serverSalesDataClone.salesData
  return {
    ...device,
    goods,
    sale,
    async scan(index) {
      device.screen.codeScanned(goods[index].code)
      await waitUntil('the line is there', () => sale().cart.some(({ item_id }) => item_id === goods[index].id))
    }
  }
}

/** For tests: a purchase screen in the demonstration shop, with its cart loaded. */
import type { StateName } from '../../src/core/screenStates'
import type { ReceivingsScreen } from '../../src/purchasing/ReceivingsCntrlr'
import type { ReceiveData } from '../../src/purchasing/serverPurchase'
import { signedInDevice, type DeviceOptions, type TestDevice } from './openScreen'

export interface TestPurchase extends TestDevice {
  /** The one opened last. */
  screen: ReceivingsScreen
  purchase(): ReceiveData
  /** Resolves when all changes of the cart that were begun have ended. */
  settled(): Promise<void>
  goTo(state: StateName): Promise<void>
  /** As a tap on the card of the item whose name begins so. */
  tap(name: string): Promise<void>
  /** As if it had been picked from the list. */
  setSupplier(supplier_id: number): Promise<void>
}

export async function openPurchase(
  options: DeviceOptions = {},
  state: StateName = 'app.receivings'
): Promise<TestPurchase> {
  const device = await signedInDevice(options)
  const { itemDataSvc, receivingDataSvc, receivingsServerApis, supplierServerApis } = device.services
  // The store server gives a user the open cart back.
  await receivingsServerApis.cancelReceivingsApi()
  const buyer: TestPurchase = {
    ...device,
    screen: await device.open<ReceivingsScreen>(state),
    purchase: () => receivingDataSvc.getReceivingsCartDataStruct().receiveData,
    settled: () => receivingDataSvc.inTurn(async () => {}),
    async goTo(next) {
      buyer.screen = await device.open<ReceivingsScreen>(next)
      await buyer.settled()
    },
    tap: name =>
      buyer.screen.checkForUIDDatails(itemDataSvc.fullItemsCollection.find(item => item.name.startsWith(name))!),
    async setSupplier(supplier_id) {
      await supplierServerApis.addSupplier2RecApi({ supplier_id })
      await buyer.screen.loadCart()
    }
  }
  await buyer.settled()
  return buyer
}

/** What the roads through the items screen do again and again. */
import type { RoadDevice } from './road'

/** Opens the new-item form and names the item. */
export async function beginItem(device: RoadDevice, name: string, barcode: string): Promise<void> {
  await device.press('New Item')
  await device.type('Item Name', name)
  await device.choose('Category', /./)
  await device.type('Barcode', '')
  await device.scan(barcode)
}

export async function submitItem(device: RoadDevice): Promise<void> {
  await device.press('Submit')
  await device.windowsClosed()
  await device.caughtUp()
}

/** Puts its card on show. */
export async function findItem(device: RoadDevice, barcode: string): Promise<void> {
  await device.openAddress('app.items')
  await device.type('Search Item', barcode)
  await device.keys('Enter')
}

/** The items screen of the demonstration shop, with what its tests do again and again. */
import { vi } from 'vitest'
import type { ItemDocument, InventoryDocument } from '../../store-server/documents'
import type { ItemForm } from '../../src/items/editor/records'
import type { ItemsScreen } from '../../src/items/ItemsCntrlr'
import { openScreen, type TestDevice } from './openScreen'

/** Of the demonstration shop. */
export const UNITS = { NOS: 1, BOX: 7, CARTON: 8 } as const

export type ItemsDevice = ReturnType<typeof withItemSteps>

export async function openItems(options?: Parameters<typeof openScreen>[1]): Promise<ItemsDevice> {
  return withItemSteps(await openScreen<ItemsScreen>('app.items', options))
}

function withItemSteps(device: TestDevice & { screen: ItemsScreen }) {
  const { screen, server, services } = device

  function listed(name: string) {
    const item = services.itemDataSvc.fullItemsCollection.find(one => one.name === name)
    if (!item) throw new Error(`There is no item "${name}"`)
    return item
  }

  return {
    ...device,
    listed,
    /** Opens the new-item form with these values. */
    async begin(values: ItemForm): Promise<ItemForm> {
      await screen.addNewItem({ id: 1 })
      return Object.assign(screen.ItemStruct, values)
    },
    async view(name: string) {
      await device.caughtUp()
      await screen.showItemDetails(listed(name))
      return screen.myItem
    },
    /** As the store server has the item now. */
    async stored(name: string) {
      await device.caughtUp()
      const { id } = listed(name)
      const item = await server.databases.maindb.get<ItemDocument>(`item_${id}`)
      const inventory = await server.databases.maindb.get<InventoryDocument>(`inventory_${id}`)
      return { info: item.info, batches: Object.values(item.batches), inventory }
    },
    /** Gives the bodies of the calls that are made from now on. */
    bodies(): () => unknown[] {
      const { mock } = vi.spyOn(services.httpClient, 'request')
      return () => mock.calls.map(([request]) => request.data)
    }
  }
}

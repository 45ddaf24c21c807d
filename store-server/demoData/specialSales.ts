/** Sales that chance does not bring, and that are worth trying a return with. */
import type { InventoryDocument, ItemDocument, StoredDocument } from '../documents'
import { addUnits, stockOf } from '../items/stock'
import type { OpenSale } from '../sales/openSale/openSale'
import { saleLine, type Documents } from '../sales/openSale/saleLine'
import type { SettingsDocument } from '../settings/defaultSettings'
import { idOf, masterData, units } from './masterData'
import { imei } from './numbers'

/** What each has otherwise than an ordinary sale: boxes, a phone, a discount on the bill. */
export async function specialSales(
  items: ItemDocument[],
  stock: Map<string, StoredDocument>,
  settings: SettingsDocument
): Promise<Partial<OpenSale>[]> {
  const known = new Map<string, StoredDocument>([...masterData, ...items].map(document => [document._id, document]))
  const lineOf = async ({ item_id, batches }: ItemDocument, unitId?: number) => ({
    ...(await saleLine({ get: async id => known.get(id) } as Documents, settings, {
      item_id,
      stockKey: Object.keys(batches).at(-1),
      unitId
    })),
    line: 1
  })
  const box = idOf(units, 'Box')
  const boxed = items.find(({ info }) => info.unitsInfo[box] && info.baseUnitId !== box)
  const phone = items.find(({ info }) => info.is_serialized && info.imeiCount === 2)
  const inventory = stock.get(`inventory_${phone?.item_id}`) as InventoryDocument | undefined
  if (!boxed || !phone || !inventory) return []

  // This phone was in stock then, besides those that are there today.
  const unit = { serialnumber: 'KP2S-100000001', imeiNumbers: [imei('35900100000001'), imei('35910100000001')] }
  const phoneLine = { ...(await lineOf(phone)), ...unit }
  addUnits(stockOf(inventory, phoneLine.stockKey), [unit])
  return [
    { lines: [{ ...(await lineOf(boxed, box)), quantity: 2 }] },
    { lines: [phoneLine] },
    { billDiscount: { value: 10, bPercent: true } }
  ]
}

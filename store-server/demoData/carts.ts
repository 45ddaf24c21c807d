import type { ItemDocument, StoredDocument } from '../documents'
import { isSerialised } from '../../src/catalogue/stockedUnits'
import type { SaleLine } from '../sales/openSale/openSale'
import { saleLine, type Documents } from '../sales/openSale/saleLine'
import type { SettingsDocument } from '../settings/defaultSettings'
import { masterData } from './masterData'

const MOST_LINES = 8

/** A line of each item that can be sold without asking for a price or a serial number. */
export async function offeredLines(items: ItemDocument[], settings: SettingsDocument): Promise<SaleLine[]> {
  const known = new Map<string, StoredDocument>([...masterData, ...items].map(document => [document._id, document]))
  const documents = { get: async id => known.get(id) } as Documents
  const offered = items.filter(({ info }) => !info.bOTG && !isSerialised(info))
  return Promise.all(
    offered.map(({ item_id, batches }) =>
      saleLine(documents, settings, { item_id, stockKey: Object.keys(batches).at(-1) })
    )
  )
}

/** What one customer takes: mostly a few things, and most often those that stand first. */
export function filledCart(offered: SaleLine[], random: () => number): SaleLine[] {
  const taken = Array.from(
    { length: 1 + Math.floor(random() ** 2 * MOST_LINES) },
    () => offered[Math.floor(random() ** 2 * offered.length)]
  )
  return [...new Set(taken)].map((line, index) => ({
    ...line,
    line: index + 1,
    quantity: takenQuantity(line.unit, random())
  }))
}

function takenQuantity(unit: string, chance: number): number {
  if (unit === 'Gram') return 10 + Math.floor(chance * 10) * 10
  if (unit === 'Kg' || unit === 'Litre') return 0.25 + Math.floor(chance * 8) / 4
  return 1 + Math.floor(chance ** 2 * 4)
}

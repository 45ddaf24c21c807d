/** A big plan: 20 bills, each made of a second and that of a third, with 100 raw ingredients between them. */
import { createServices } from '../../../../src/app/services'
import type { ItemDocument } from '../../../../src/catalogue/itemDocuments'
import type { BomData } from '../../../../src/catalogue/productionDocuments'
import { readPantry } from '../../../../src/production/reckoning/pantry'
import { getIngredientsList, getStock } from '../../../../src/production/reckoning/planRows'
import type { StoredDocument } from '../../../../src/store-link/databases/storedDocument'
import { generate } from '../../../../store-server/demoData'
import { masterData } from '../../../../store-server/demoData/masterData'
import { documentFeed } from '../../../harness/documentFeed'
import { median } from '../statistics'
import { measured, services, type Measured } from './measures'

const [BILLS, DEPTH, INGREDIENTS] = [20, 3, 100]
const RUNS = 7

/**
 * Compares costing a plan with a plain read of its items and stocks by key. giveBills must run
 * before deviceWith stores the documents, since it changes the same objects that `documents`
 * holds. `count` has to give at least 160 items: 20 × 3 prepared and 100 raw.
 */
export async function costBigPlan(count: number): Promise<{ costing: number; bareRead: number; longestTask: number }> {
  const documents: StoredDocument[] = [...masterData]
  for await (const { maindb = [] } of generate({ items: count })) documents.push(...maindb)
  const items = documents.filter(({ _id }) => _id.startsWith('item_')).slice(0, BILLS * DEPTH + INGREDIENTS)
  const chosen = giveBills(items as ItemDocument[])
  const { device, database } = await deviceWith(documents)

  async function cost(): Promise<void> {
    const pantry = await readPantry(
      device,
      chosen.map(({ item_id }) => item_id)
    )
    const { rows } = getStock(pantry, getIngredientsList(pantry, chosen))
    // Guards the figure: a plan that lost bills or ingredients would be quicker to cost.
    if (rows.filter(row => !row.problem).length !== INGREDIENTS) throw new Error('The plan is not the one meant')
  }

  // Two keys for each of the 160 items, 320 in all: `item_7` also asks for `inventory_7`.
  const keys = items.flatMap(({ _id }) => [_id, _id.replace('item', 'inventory')])
  const [reads, costings]: Measured[][] = [[], []]
  // Reads and costings take turns, so that a slow spell of the machine touches both medians.
  while (costings.length < RUNS) {
    reads.push(await measured(() => database.allDocs({ keys, include_docs: true })))
    costings.push(await measured(cost))
  }
  await database.destroy()
  return {
    costing: median(costings.map(({ time }) => time)),
    bareRead: median(reads.map(({ time }) => time)),
    longestTask: Math.max(...costings.map(({ longestTask }) => longestTask))
  }
}

function giveBills(items: ItemDocument[]) {
  const [prepared, raw] = [items.slice(0, BILLS * DEPTH), items.slice(BILLS * DEPTH)]
  for (const [place, { info }] of prepared.entries()) {
    // Place 3 gets raw items 3, 23, 43, 63 and 83 and prepared item 23, which gets the same five
    // and prepared item 43. Place 43 has nothing below it: the empty array vanishes in flat().
    const parts = [...raw.filter((_, number) => number % BILLS === place % BILLS), prepared[place + BILLS] ?? []].flat()
    const ingredient_info = parts.map(part => ({
      ingredientsId: part._id,
      unitId: part.info.baseUnitId,
      orderQuantity: 2
    }))
    info.ItemType = 'Prepared'
    info.bomData = { unitId: info.baseUnitId, factor: 4, ingredient_info } as BomData
  }
  // Only the top 20 are ordered; the other 40 are reached through their bills.
  return prepared.slice(0, BILLS).map(({ _id, info }) => ({ item_id: _id, unitId: info.baseUnitId, quantity: 10 }))
}

async function deviceWith(documents: StoredDocument[]) {
  const database = services.localDatabases.open('production')
  for (let start = 0; start < documents.length; start += 1000)
    await database.bulkDocs(documents.slice(start, start + 1000))
  const { pouchPreChangesHelper, hand, endBatch } = documentFeed()
  // Whatever name is asked for, this device gets the database just filled, while the shared
  // services stay as they are.
  const tendrikPouchSvc = { ...services.tendrikPouchSvc, getThisLocalPouchDB: () => database }
  const device = createServices({ pouchPreChangesHelper, tendrikPouchSvc })
  // Read before the documents are handed over, so that a service made on first use is there to
  // receive them.
  void device.itemDataSvc
  for (const document of documents) hand(document)
  endBatch()
  return { device, database }
}

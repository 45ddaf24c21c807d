/*
 * Assembles the complete demonstration shop, sorted by database. Master data comes first, then the
 * generated batches, and deliveries, kitchen documents and promotions are added on top because
 * they build on what is there.
 */
import type { CustomerDocument, DocumentsByDatabase, StoredDocument } from '../documents'
import { customerTags } from './customers'
import { demoDeliveries } from './deliveries'
import { DEMO_SHOP, generate, type GenerateOptions } from './generate'
import { KITCHEN_ITEM_COUNT, kitchenDocuments } from './kitchen'
import { masterData } from './masterData'
import { promotions } from './promotions'
import { demoSettings } from './settings'

/**
 * Passed as what the shop has already, so numbering starts at 1 and not after the demonstration
 * shop's own amounts.
 */
const EMPTY_SHOP = { items: 0, customers: 0, suppliers: 0, employees: 0, sales: 0, purchases: 0 }

/** A grocer's shop as it looks on the morning of `now`: the fresh goods are fresh, and last month's sales are in the books. */
export async function demoDocuments(options: Omit<GenerateOptions, 'after'> = {}): Promise<DocumentsByDatabase> {
  const maindb: StoredDocument[] = [...masterData, customerTags]
  const _users: StoredDocument[] = []
  // The kitchen's items are the last of the catalogue; they are left out here because
  // kitchenDocuments makes them, and their ids would otherwise occur twice.
  for await (const batch of generate(
    { ...DEMO_SHOP, items: DEMO_SHOP.items - KITCHEN_ITEM_COUNT },
    { ...options, after: EMPTY_SHOP }
  )) {
    maindb.push(...(batch.maindb ?? []))
    _users.push(...(batch._users ?? []))
  }
  // Runs before the kitchen documents are added, so these carts hold none of the kitchen's items.
  maindb.push(...(await demoDeliveries(maindb, options.now ?? Date.now())))
  maindb.push(...kitchenDocuments(options.now ?? Date.now()))
  const customers = maindb.filter(({ _id }) => _id.startsWith('customer_')) as CustomerDocument[]
  const crm = promotions(customers, new Date(options.now ?? Date.now()).setHours(0, 0, 0, 0))
  return {
    maindb: [...maindb, ...crm.maindb],
    coredb: [demoSettings(), ...crm.coredb],
    licencedb: crm.licencedb,
    _users
  }
}

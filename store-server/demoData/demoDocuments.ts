import type { DocumentsByDatabase, StoredDocument } from '../documents'
import { DEMO_SHOP, generate, type GenerateOptions } from './generate'
import { masterData } from './masterData'

const EMPTY_SHOP = { items: 0, customers: 0, suppliers: 0, employees: 0 }

/** A grocer's shop as it looks on the day of `now`: goods have been counted this morning, and some expire tomorrow. */
export function demoDocuments(options: Omit<GenerateOptions, 'after'> = {}): DocumentsByDatabase {
  const maindb: StoredDocument[] = [...masterData]
  const _users: StoredDocument[] = []
  for (const batch of generate(DEMO_SHOP, { ...options, after: EMPTY_SHOP })) {
    maindb.push(...(batch.maindb ?? []))
    _users.push(...(batch._users ?? []))
  }
  return { maindb, _users }
}

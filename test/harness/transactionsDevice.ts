/** For tests: a device that holds some of a shop's documents, without the shop. */
import { memoryDatabases } from './memoryDatabases'
import { createTestServices } from './testServices'
import type { Services } from '../../src/core/services'
import type { Database } from '../../src/platform/localDatabases'
import type { TendrikPouchSvc } from '../../src/store-link/databases/tendrikPouchSvc/tendrikPouchSvc'

export async function openReplica(documents: object[]): Promise<Database> {
  const maindb = memoryDatabases().open('maindb')
  await maindb.bulkDocs(documents)
  return maindb
}

/** Two of them with the same replica are one device before and after a restart. */
export function deviceWith(maindb: Database): Services {
  const databases: Partial<TendrikPouchSvc> = {
    getThisLocalPouchDB: () => maindb,
    getThisDBForReports: async () => maindb,
    getThisLocalPouchDBContoller: () =>
      ({ localPouchDB: maindb, isBehind: () => false }) as ReturnType<TendrikPouchSvc['getThisLocalPouchDBContoller']>
  }
  return createTestServices({ tendrikPouchSvc: databases as TendrikPouchSvc })
}

/** Whether a device's lists show what the store server holds. */
import type { Services } from '../../src/core/services'
import type { DatabaseName } from '../../src/store-link/databases/storedDocument'
import type { StoreServer } from '../../store-server/storeServer'

export interface DatabaseMark {
  name: DatabaseName
  count: number
  last?: { id: string; rev: string; isDeleted?: boolean }
}

const LISTED = ['coredb', 'maindb', 'licencedb', '_users'] as const

export function marksOf(server: StoreServer): Promise<DatabaseMark[]> {
  return Promise.all(
    LISTED.map(async name => {
      const database = server.databases[name]
      const [change] = (await database.changes({ descending: true, limit: 1 })).results
      const last = change && { id: change.id, rev: change.changes[0].rev, isDeleted: change.deleted }
      return { name, count: (await database.info()).doc_count, last }
    })
  )
}

/** Also sent to pages as its text: it uses nothing but its parameters. */
export async function hasCaughtUp(services: Services, marks: DatabaseMark[]): Promise<boolean> {
  for (const { name, count, last } of marks) {
    const replica = services.tendrikPouchSvc.getThisLocalPouchDBContoller(name)?.localPouchDB
    if (!replica || (await replica.info()).doc_count < count) return false
    if (!last) continue
    const [row] = (await replica.allDocs({ keys: [last.id] })).rows
    // A first copy has no trace of what was deleted before it.
    if ('value' in row ? row.value.rev !== last.rev : !last.isDeleted) return false
  }
  return services.pouchPreChangesHelper.areListsCurrent()
}

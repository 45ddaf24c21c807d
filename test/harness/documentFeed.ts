/** Stands in for the change feeds: what is handed over is in the lists of the data services at once. */
import type { ChangeListener, PouchPreChangesHelper } from '../../src/store-link/databases/pouchPreChangesHelper'
import type { StoredDocument } from '../../src/store-link/databases/storedDocument'

export interface DocumentFeed {
  /** Replaces the service of this name. */
  pouchPreChangesHelper: PouchPreChangesHelper
  hand(document: StoredDocument): void
  endBatch(): void
}

export function documentFeed(): DocumentFeed {
  const listeners = new Map<string, ChangeListener>()
  const listen = (docType: string, listener: ChangeListener<never>) => void listeners.set(docType, listener)
  const served = new Set<ChangeListener>()

  return {
    pouchPreChangesHelper: {
      listenToMainDBChanges: listen,
      listenToCoreDBChanges: listen,
      listenToLicenceDBChanges: listen,
      listenToUsersDBChanges: listener => listen('_users', listener),
      loadData() {},
      areListsComing: () => false,
      areListsCurrent: async () => true,
      untilListsAreWhole: async () => {}
    },
    hand(doc) {
      const listener = listeners.get(doc._id.split('_')[0])
      if (!listener) return
      served.add(listener)
      listener.handle({ id: doc._id, doc, isRemoved: doc.deleted === '1' })
    },
    endBatch() {
      for (const listener of served) listener.batchDone?.()
      served.clear()
    }
  }
}

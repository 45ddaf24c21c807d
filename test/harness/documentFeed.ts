/** Stands in for the change feeds: what a test brings is in the lists of the data services at once. */
import type { ChangeListener, PouchPreChangesHelper } from '../../src/store-link/databases/pouchPreChangesHelper'
import type { StoredDocument } from '../../src/store-link/databases/storedDocument'

export interface DocumentFeed {
  /** Replaces the service of this name. */
  pouchPreChangesHelper: PouchPreChangesHelper
  /** One batch of changes. */
  bring(...documents: StoredDocument[]): void
}

export function documentFeed(): DocumentFeed {
  const listeners = new Map<string, ChangeListener>()
  const listen = (docType: string, listener: ChangeListener<never>) => void listeners.set(docType, listener)
  const listenerOf = ({ _id }: StoredDocument) => listeners.get(_id.split('_')[0])

  return {
    pouchPreChangesHelper: {
      listenToMainDBChanges: listen,
      listenToCoreDBChanges: listen,
      listenToLicenceDBChanges: listen,
      listenToUsersDBChanges: listener => listen('_users', listener),
      loadData() {}
    },
    bring(...documents) {
      for (const doc of documents) listenerOf(doc)?.handle({ id: doc._id, doc, isRemoved: doc.deleted === '1' })
      for (const listener of new Set(documents.map(listenerOf))) listener?.batchDone?.()
    }
  }
}

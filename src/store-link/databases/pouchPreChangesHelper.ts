/**
 * Brings documents from the replicas to the data services: each registers the types it
 * keeps, and after a login gets every document of them, then every change.
 *
 *   pouchPreChangesHelper.listenToMainDBChanges<ItemDocument>('item', {
 *     handle: ({ id, doc, isRemoved }) => (isRemoved ? items.remove(id) : items.put(formatted(doc))),
 *     reset: () => items.clear(),
 *     batchDone: () => items.raiseVersion()
 *   })
 *
 * A list that just holds the documents needs only pouchChangesEventHelper.initCollection2().
 */
import type { Services } from '../../app/services'
import type { StoredDocument } from './storedDocument'

/** One document that arrived. The same may come twice: a known id is an update. */
export interface DocumentChange<Doc extends StoredDocument = StoredDocument> {
  id: string
  /** Of a deleted document only `_id` and `_rev` are left. */
  doc: Doc
  /** Deleted from the database, or marked as removed by the shop (`deleted` "1"). */
  isRemoved: boolean
}

export interface ChangeListener<Doc extends StoredDocument = StoredDocument> {
  handle(change: DocumentChange<Doc>): void
  /** Forgets everything made from earlier documents: those that follow may be another shop's. */
  reset(): void
  /** Called once after each batch of changes: the time to tell the screens. */
  batchDone?(): void
}

export interface PouchPreChangesHelper {
  /** A later listener of the same type replaces the earlier one. The order of registration is that of the first read. */
  listenToMainDBChanges<Doc extends StoredDocument>(docType: string, listener: ChangeListener<Doc>): void
  listenToCoreDBChanges<Doc extends StoredDocument>(docType: string, listener: ChangeListener<Doc>): void
  listenToLicenceDBChanges<Doc extends StoredDocument>(docType: string, listener: ChangeListener<Doc>): void
  /** Gets every document of the users database. */
  listenToUsersDBChanges<Doc extends StoredDocument>(listener: ChangeListener<Doc>): void
  /** Called by login: the feeds start as soon as the shop's replicas are open too, and again for each new set of them. */
  loadData(): void
}

export function pouchPreChangesHelper(_services: Services): PouchPreChangesHelper {
  throw new Error('pouchPreChangesHelper is being written')
}

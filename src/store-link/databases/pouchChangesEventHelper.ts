/**
 * Lists of documents that keep themselves current:
 *
 *   const categories = pouchChangesEventHelper.initCollection2<CategoryDocument>('category')
 *   const names = computed(() => categories.list.map(category => category.name))
 */
import type { Services } from '../../app/services'
import type { DocumentCollection, PouchDbItem } from './documentCollection'
import type { DatabaseName, StoredDocument } from './storedDocument'

export interface CollectionRules<Doc extends StoredDocument> {
  /** Where the documents are; maindb unless told otherwise. */
  database?: DatabaseName
  /** True for a document that has no place in the list, though it exists. */
  pop?(doc: Doc): boolean
  /** Called after a document came or changed, and before it goes, also when the list is emptied. */
  postProcessing?(id: string, element: PouchDbItem<Doc>, isRemoved: boolean): void
}

export interface PouchChangesEventHelper {
  /** The collection of all documents of this type, filled and kept current from the login on. */
  initCollection2<Doc extends StoredDocument>(docType: string, rules?: CollectionRules<Doc>): DocumentCollection<Doc>
  /** An empty collection, for a data service that handles the changes itself. */
  createCollection<Doc extends StoredDocument>(): DocumentCollection<Doc>
}

export function pouchChangesEventHelper(_services: Services): PouchChangesEventHelper {
  throw new Error('pouchChangesEventHelper is being written')
}

/**
 * Lists of documents that keep themselves current:
 *
 *   const categories = pouchChangesEventHelper.initCollection2<CategoryDocument>('category')
 *   const names = computed(() => categories.list.map(category => category.name))
 */
import type { Services } from '../../core/services'
import { documentCollection, type DocumentCollection, type PouchDbItem } from './documentCollection'
import type { ChangeListener } from './pouchPreChangesHelper'
import type { StoredDocument } from './storedDocument'

export interface CollectionRules<Doc extends StoredDocument> {
  /** Where the documents are; maindb unless told otherwise. */
  database?: keyof typeof LISTEN_TO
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

const LISTEN_TO = {
  maindb: 'listenToMainDBChanges',
  coredb: 'listenToCoreDBChanges',
  licencedb: 'listenToLicenceDBChanges'
} as const

export function pouchChangesEventHelper({ pouchPreChangesHelper }: Services): PouchChangesEventHelper {
  return {
    createCollection: documentCollection,
    initCollection2<Doc extends StoredDocument>(docType: string, rules: CollectionRules<Doc> = {}) {
      const collection = documentCollection<Doc>()
      pouchPreChangesHelper[LISTEN_TO[rules.database ?? 'maindb']](docType, keeperOf(collection, rules))
      return collection
    }
  }
}

function keeperOf<Doc extends StoredDocument>(
  collection: DocumentCollection<Doc>,
  rules: CollectionRules<Doc>
): ChangeListener<Doc> {
  function remove(id: string): void {
    const element = collection.get(id)
    if (!element) return
    rules.postProcessing?.(id, element, true)
    collection.remove(id)
  }

  return {
    handle({ id, doc, isRemoved }) {
      if (isRemoved || rules.pop?.(doc)) return remove(id)
      const element = collection.put(doc)
      rules.postProcessing?.(id, element, false)
    },
    reset() {
      // From the end, where a removal moves nothing.
      for (const { _id } of [...collection.list].reverse()) remove(_id)
    },
    batchDone: () => collection.raiseVersion()
  }
}

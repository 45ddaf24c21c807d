import type { StoredDocument } from './documents'

/**
 * One database as a REST call sees it. Writes are kept back until the call has succeeded; reads of the
 * same call see them already. Calls run one at a time, so there are no conflicts to handle.
 */
export interface DocumentStore {
  /** The document, also one marked `deleted`; nothing when there is none. A copy: change it and `put` it. */
  get<Doc extends StoredDocument>(id: string): Promise<Doc | undefined>
  /** All documents `<type>_…` that aren't marked `deleted`. */
  list<Doc extends StoredDocument>(type: string): Promise<Doc[]>
  /** Stores the document, new or changed. */
  put(document: StoredDocument): void
  /** The next free number for a document `<type>_<number>`. */
  nextNumber(type: string): Promise<number>
}

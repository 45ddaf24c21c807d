/**
 * A big list of documents in memory: a plain array, changed in place, with one counter that
 * screens follow. Reading `list` or `version` in a template, computed or watch is enough to
 * be run again after the next batch of changes.
 */
import type { StoredDocument } from './storedDocument'

/** A plain copy of the document that knows its position. Each change of the document makes a new one. */
export type PouchDbItem<Doc extends StoredDocument> = Doc & { $index: number }

export interface DocumentCollection<Doc extends StoredDocument> {
  /** In order of first arrival, the same array for good. Sort and filter copies of it. */
  readonly list: readonly PouchDbItem<Doc>[]
  /** Rises once for each batch of changes. */
  readonly version: number
  get(id: string): PouchDbItem<Doc> | undefined
  /** Appends the document, or puts it in place of its earlier version. */
  put(doc: Doc): PouchDbItem<Doc>
  remove(id: string): void
  clear(): void
  /** Tells the screens. Call it once a batch. */
  raiseVersion(): void
}

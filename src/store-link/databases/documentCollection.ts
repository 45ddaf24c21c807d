/**
 * A big list of documents in memory: a plain array, changed in place, with one counter that
 * screens follow. Reading `list` or `version` in a template, computed or watch is enough to
 * be run again after the next batch of changes. (A computed must make something of the list:
 * the array itself stays the same, which Vue takes for "nothing new".)
 */
import { markRaw, shallowRef } from 'vue'
import type { StoredDocument } from './storedDocument'

/** A plain copy of the document that knows its position. Each change of the document makes a new one. */
export type PouchDbItem<Doc extends StoredDocument> = Doc & { $index: number }

export interface DocumentCollection<Doc extends StoredDocument> {
  /** In order of first arrival, the same array for good. Sort and filter copies of it. */
  readonly list: readonly PouchDbItem<Doc>[]
  /** Rises once for each batch of changes. */
  readonly version: number
  /** Follows the changes like the list: who waits for a document hears when it has come. */
  get(id: string): PouchDbItem<Doc> | undefined
  /** Appends the document, or puts it in place of its earlier version. */
  put(doc: Doc): PouchDbItem<Doc>
  remove(id: string): void
  clear(): void
  /** Tells the screens. Call it once a batch. */
  raiseVersion(): void
}

export function documentCollection<Doc extends StoredDocument>(): DocumentCollection<Doc> {
  // Raw: screens that hold the list must not turn its thousands of entries into proxies.
  const list = markRaw<PouchDbItem<Doc>[]>([])
  const positions = new Map<string, number>()
  const version = shallowRef(0)

  return {
    get list() {
      void version.value
      return list
    },
    get version() {
      return version.value
    },
    get(id) {
      void version.value
      return list[positions.get(id) ?? -1]
    },
    put(doc) {
      const $index = positions.get(doc._id) ?? list.length
      const element = { ...doc, $index }
      positions.set(doc._id, $index)
      list[$index] = element
      return element
    },
    remove(id) {
      const removed = positions.get(id)
      if (removed === undefined) return
      positions.delete(id)
      list.splice(removed, 1)
      for (let $index = removed; $index < list.length; $index++) {
        list[$index].$index = $index
        positions.set(list[$index]._id, $index)
      }
    },
    clear() {
      list.length = 0
      positions.clear()
    },
    raiseVersion: () => void version.value++
  }
}

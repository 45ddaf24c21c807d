/** The entries of the index in memory, by type: a view passes over none but its own. */
import type { TransactionType } from '../documents/transactionForms'
import { nameOf, type IndexEntry, type TransactionName } from './indexEntry'

/** An entry, or the id of a transaction that is no longer there. */
export type IndexChange = IndexEntry | string

export interface EntryStore {
  ofType(type: TransactionType): Iterable<IndexEntry>
  has(id: string): boolean
  apply(changes: readonly IndexChange[]): void
}

type Entries = Map<TransactionName['number'], IndexEntry>

export function entryStore(): EntryStore {
  const byType: Partial<Record<TransactionType, Entries>> = {}
  const entriesOf = (type: TransactionType) => (byType[type] ??= new Map<TransactionName['number'], IndexEntry>())
  const remove = (name?: TransactionName) => name && entriesOf(name.type).delete(name.number)

  return {
    ofType: type => entriesOf(type).values(),
    has(id) {
      const name = nameOf(id)
      return name !== undefined && entriesOf(name.type).has(name.number)
    },
    apply(changes) {
      for (const change of changes) {
        if (typeof change === 'string') remove(nameOf(change))
        else entriesOf(change.type).set(change.number, change)
      }
    }
  }
}

/** Who wants which documents: the data services by database and document type. */
import type { Services } from '../../../core/services'
import type { ChangeListener, DocumentChange } from '../pouchPreChangesHelper'
import { EVERY_TYPE } from '../readDocuments'
import type { DatabaseName } from '../storedDocument'

/** Each batch makes screens draw their lists again, so batches keep this distance. After a quiet time none waits. */
const BATCH_MS = 50

export interface ChangeListeners {
  add(database: DatabaseName, docType: string, listener: ChangeListener<never>): void
  /** In the order of registration. */
  typesOf(database: DatabaseName): string[]
  /** Gives the document to the listener of its type, if there is one. */
  hand(database: DatabaseName, change: DocumentChange): void
  /** Listeners have got documents that no screen has been told of yet. */
  isInBatch(): boolean
  reset(): void
}

export function changeListeners(services: Services): ChangeListeners {
  const byType = new Map<string, Map<string, ChangeListener>>()
  const everyone = new Set<ChangeListener>()
  const served = new Set<ChangeListener>()
  let batch: ReturnType<typeof setTimeout> | undefined
  let lastBatchAt = -Infinity

  const listenersOf = (database: DatabaseName) => {
    const listeners = byType.get(database) ?? new Map<string, ChangeListener>()
    byType.set(database, listeners)
    return listeners
  }

  /** One data service's mistake must not keep the documents from the others. */
  function guarded(work: () => void, database: string): void {
    try {
      work()
    } catch (error) {
      services.exceptionHandler(error, `changes of ${database}`)
    }
  }

  function endBatch(): void {
    batch = undefined
    lastBatchAt = performance.now()
    for (const listener of served) guarded(() => listener.batchDone?.(), 'a batch')
    served.clear()
  }

  return {
    add(database, docType, listener) {
      listenersOf(database).set(docType, listener)
      everyone.add(listener)
    },
    typesOf: database => [...listenersOf(database).keys()],
    hand(database, change) {
      const listener = listenersOf(database).get(
        database === '_users' ? EVERY_TYPE : services.dataUtilsSvc.getDocType(change.id)
      )
      if (!listener) return
      served.add(listener)
      guarded(() => listener.handle(change), database)
      batch ??= setTimeout(endBatch, Math.max(0, lastBatchAt + BATCH_MS - performance.now()))
    },
    isInBatch: () => served.size > 0,
    reset() {
      for (const listener of everyone) {
        guarded(() => listener.reset(), 'a reset')
        served.add(listener)
      }
      endBatch()
    }
  }
}

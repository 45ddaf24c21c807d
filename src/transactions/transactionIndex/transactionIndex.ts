/**
 * Finds stored sales and purchases on the device. The shop's databases have views for that,
 * but a device would work for a minute or more on each of them, and keep a copy of every sale
 * for each. One index of its own answers them all.
 */
import { shallowReactive } from 'vue'
import type { Services } from '../../core/services'
import type { Database } from '../../platform/localDatabases'
import type { OnProgress } from '../../store-link/databases/readAhead'
import type { TransViewRow } from '../documents/parseTransDocs'
import { canFindRows, findRows, INDEXED_VIEWS, type IndexedView, type KeyRange } from './indexedViews'
import { replicaIndex, type ReplicaIndex } from './replicaIndex'
import { viewRows } from './viewRows'

export interface TransactionIndex {
  /** In percent, while the device reads the shop's transactions for the first time. */
  readonly progress?: number
  /** From now on reads what is new when the device has time for it, so that no query need wait. */
  keepCurrent(): void
  /** The rows of a view, with documents, a page at a time. Nothing when the database itself must answer. */
  query(
    design: string,
    view: string,
    range: KeyRange,
    db: Database,
    onProgress?: OnProgress
  ): AsyncIterable<TransViewRow[]> | undefined
}

const LOOK_EVERY_MS = 10_000
/** So many changes since the last look: the shop is being copied, which reading would slow down. */
const COPYING_CHANGES = 500
/** Fewer are read before anybody could read about it. */
const CHANGES_WORTH_TELLING = 5000

export function transactionIndex(services: Services): TransactionIndex {
  const { appEvents, appLifetime, loggerSvc, tendrikPouchSvc } = services
  const state = shallowReactive<{ progress?: number }>({})
  let current: { replica: Database; index: ReplicaIndex } | undefined
  /** So the first look finds too many changes to read, and only notes how many there are. */
  let lastSequence = -Infinity
  let timer: ReturnType<typeof setTimeout> | undefined
  let isStopped = false

  function indexOfReplica(): typeof current {
    const replica = tendrikPouchSvc.getThisLocalPouchDBContoller('maindb')?.localPouchDB
    if (replica !== current?.replica) {
      current = replica && { replica, index: replicaIndex(replica, { onProgress: tell, onError: loggerSvc.error }) }
    }
    return current
  }

  function tell(reached: number, end: number): void {
    const isWorthTelling = state.progress !== undefined || end - reached > CHANGES_WORTH_TELLING
    state.progress = isWorthTelling && reached < end ? Math.floor((reached / end) * 100) : undefined
  }

  async function look(): Promise<void> {
    // After a login, the lists of the screens come first.
    if (services.pouchPreChangesHelper.areListsComing()) return
    const { replica, index } = indexOfReplica() ?? {}
    if (!replica || !index) return
    const sequence = Number((await replica.info()).update_seq)
    const isCopying = sequence - lastSequence > COPYING_CHANGES
    lastSequence = sequence
    if (!isCopying) await index.readOnInIdleTime()
  }

  function lookAgain(): void {
    if (!isStopped) timer = setTimeout(() => void look().catch(loggerSvc.error).finally(lookAgain), LOOK_EVERY_MS)
  }

  /** A device would first have to make the view, which takes minutes. */
  async function rowsOfShop(design: string, view: string, range: KeyRange, replica: Database) {
    const twin = await tendrikPouchSvc.getThisLocalPouchDBContoller('maindb')?.answeringTwin()
    return services.pouchQuerySvc.queryDocsByViewName(design, view, range, twin ?? replica)
  }

  appEvents.on('pouchSvcClosed', () => void (state.progress = undefined))
  appLifetime.onStop(() => {
    isStopped = true
    clearTimeout(timer)
  })

  return {
    get progress() {
      return state.progress
    },
    keepCurrent() {
      if (!timer) lookAgain()
    },
    query(design, view, range, db, onProgress) {
      const { replica, index } = indexOfReplica() ?? {}
      const indexed = INDEXED_VIEWS[design]?.[view]
      if (!indexed || !index || db !== replica) return undefined
      return pagesOf(index, indexed, range, db, { onProgress, askShop: () => rowsOfShop(design, view, range, db) })
    }
  }
}

interface Asking {
  askShop(): Promise<TransViewRow[]>
  onProgress?: OnProgress
}

async function* pagesOf(
  index: ReplicaIndex,
  view: IndexedView,
  range: KeyRange,
  db: Database,
  { askShop, onProgress }: Asking
): AsyncGenerator<TransViewRow[]> {
  await index.readOn()
  if (canFindRows(index.entriesOf, view)) yield* viewRows(findRows(index.entriesOf, view, range), db, onProgress)
  else yield await askShop()
}

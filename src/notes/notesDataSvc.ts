/**
 * Notes in a database of the device's own, as a list that keeps itself current. Where the
 * build names a CouchDB for them, they can be shared with other devices.
 */
import { inTurn } from '../core/inTurn'
import type { Services } from '../core/services'
import type { Database } from '../platform/localDatabases'
import type { PouchDbItem } from '../store-link/databases/documentCollection'
import type { StoredDocument } from '../store-link/databases/storedDocument'

export interface NoteDocument extends StoredDocument {
  /** Name of the collection. */
  type: string
  title: string
  completed: boolean
}

export type Note = PouchDbItem<NoteDocument>

export interface NoteCollection {
  readonly $db: Database
  /** In order of their last change at the opening, then of their arrival. */
  readonly list: readonly Note[]
  /** Once it is stored, the given note has its `_id` and `_rev`. */
  $add(note: Pick<NoteDocument, 'title' | 'completed'>): Promise<unknown>
  $update(note: Note): Promise<unknown>
  $remove(note: Note): Promise<unknown>
  /** Whether there is a database to share the notes through. */
  readonly isShared: boolean
  $syncOn(): void
  $syncOff(): void
  /** Ends all that the collection does by itself. */
  $close(): void
}

/** Each call opens a collection of its own. */
export type NotesDataSvc = (databaseName: string, collectionName: string) => NoteCollection

export function notesDataSvc(services: Services): NotesDataSvc {
  const { APPCONFIG, appLifetime, localDatabases, loggerSvc, pouchChangesEventHelper } = services
  const logFailure = (error: unknown) => loggerSvc.error(`Notes: ${String(error)}`)
  const databases = new Map<string, Database>()

  appLifetime.onStop(() => Promise.all([...databases.values()].map(database => database.close())))

  /** Opened once and kept: a note may still be on its way into its database when the screen is left. */
  function opened(name: string, open: () => Database): Database {
    const database = databases.get(name) ?? open()
    databases.set(name, database)
    return database
  }

  function openShared(databaseName: string): Database | undefined {
    if (!APPCONFIG.notesCouch) return undefined
    const { url, userName, password } = APPCONFIG.notesCouch
    const address = `${url}/${databaseName}`
    return opened(address, () => localDatabases.openRemote(address, { username: userName, password }))
  }

  return (databaseName, collectionName) => {
    const $db = opened(databaseName, () => localDatabases.open(databaseName, { isWrittenHere: true }))
    const shared = openShared(databaseName)
    const notes = pouchChangesEventHelper.createCollection<NoteDocument>()

    const feed = $db.changes<NoteDocument>({ live: true, include_docs: true, since: 0 })
    void feed.on('error', logFailure).on('change', ({ id, doc, deleted }) => {
      if (deleted) notes.remove(id)
      else if (doc?.type === collectionName) notes.put(doc)
      notes.raiseVersion()
    })
    const pull = shared && $db.replicate.from(shared)
    pull?.catch(logFailure)
    let sync: PouchDB.Replication.Sync<object> | undefined
    // A second tap comes before the list has the revision of the first.
    const afterTheLast = inTurn()

    const collection: NoteCollection = {
      $db,
      get list() {
        return notes.list
      },
      async $add(note) {
        const { id, rev } = await $db.post({ ...note, type: collectionName })
        Object.assign(note, { type: collectionName, _id: id, _rev: rev })
      },
      $update: ({ $index: _position, ...note }) =>
        afterTheLast(async () => $db.put({ ...note, _rev: (await $db.get(note._id))._rev })),
      $remove: ({ _id }) => afterTheLast(async () => $db.remove(await $db.get(_id))),
      isShared: shared !== undefined,
      $syncOn() {
        if (shared) sync = $db.sync(shared, { live: true, retry: true }).on('error', logFailure)
      },
      $syncOff: () => sync?.cancel(),
      $close() {
        feed.cancel()
        pull?.cancel()
        collection.$syncOff()
      }
    }
    return collection
  }
}

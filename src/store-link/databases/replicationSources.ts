/** The server's database, as the first copy and the replication need it. */
import type { Database } from '../../platform/localDatabases'

/** Its `repeat` asks again for each page that has not come yet. */
export function repeatingReader(database: Database): { database: Database; repeat(): void } {
  const waiting = new Set<() => void>()

  function allDocs(options: PouchDB.Core.AllDocsOptions): Promise<PouchDB.Core.AllDocsResponse<object>> {
    return new Promise((resolve, reject) => {
      let lastTurn = 0
      function ask(): void {
        const turn = ++lastTurn
        database
          .allDocs(options)
          // An earlier question may still fail while the next one is on its way.
          .then(resolve, error => turn === lastTurn && reject(error))
          .finally(() => waiting.delete(ask))
      }
      waiting.add(ask)
      ask()
    })
  }
  return { database: replaced(database, { allDocs }), repeat: () => waiting.forEach(ask => ask()) }
}

/**
 * For one attempt of the replication. That asks for `info` before its first changes anyway, which tells
 * whether the server still knows the place that the device has reached.
 */
export function followedSource(database: Database, copy: Database, onLostHistory: () => void): Database {
  let hasBegun = false
  /** Only of servers that count their changes in numbers. */
  let newest: unknown

  async function info(): Promise<PouchDB.Core.DatabaseInfo> {
    try {
      const answer = await database.info()
      newest = answer.update_seq
      return answer
    } catch {
      // After each batch the library asks only to count its progress, and catches no failure of that: a server
      // that has just gone would leave an uncaught error. Its next question for changes notices the outage.
      return { db_name: database.name, doc_count: 0, update_seq: 0 }
    }
  }

  function changes(options: PouchDB.Core.ChangesOptions): PouchDB.Core.Changes<object> {
    const isAhead = typeof newest === 'number' && Number(options.since) > newest
    if (!hasBegun && isAhead) onLostHistory()
    hasBegun = true
    return database.changes(options)
  }

  async function bulkGet(options: PouchDB.Core.BulkGetOptions): Promise<PouchDB.Core.BulkGetResponse<object>> {
    const answer = await database.bulkGet(options)
    const { rows } = await copy.allDocs({ keys: options.docs.map(({ id }) => id) })
    const known = new Map(rows.flatMap(row => ('value' in row && row.value ? [[row.id, row.value.rev]] : [])))
    for (const { id, docs } of answer.results)
      for (const entry of docs) if ('ok' in entry) joinHistory(entry.ok, known.get(id))
    return answer
  }
  return replaced(database, { info, changes, bulkGet })
}

/**
 * A server remembers only the last revisions of a document. What a device has from before them, the library would keep
 * beside the new one, and show it again once the document is deleted. So it becomes their ancestor.
 */
function joinHistory({ _revisions: history }: PouchDB.Core.GetMeta, known = ''): void {
  const [generation, id] = known.split('-')
  if (!history || !id) return
  const missing = history.start - Number(generation) - history.ids.length
  if (missing >= 0) history.ids.push(...Array.from({ length: missing }, (_, at) => `forgotten${at}`), id)
}

function replaced(database: Database, members: object): Database {
  return new Proxy(database, {
    get: (target, name) => Reflect.get(Object.hasOwn(members, name) ? members : target, name) as unknown
  })
}

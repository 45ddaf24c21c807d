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
export function followedSource(database: Database, onLostHistory: () => void): Database {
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
  return replaced(database, { info, changes })
}

function replaced(database: Database, members: object): Database {
  return new Proxy(database, {
    get: (target, name) => Reflect.get(Object.hasOwn(members, name) ? members : target, name) as unknown
  })
}

import express from 'express'
import couchRoutes from 'express-pouchdb'
import { readsOnly } from './couchReads'
import { ownOriginsOnly } from './ownOrigins'
import type { Databases } from './databases'
import { REPLICATED_NAMES, type DatabaseName } from './documents'

export interface CouchAccount {
  name: string
  password: string
}

/** The first part of every database's name, as clients are told it. */
export const DATABASE_PREFIX = 'tk_collection'

/** `appSpecific` databases have the app type in their name. */
export const SERVED = {
  maindb: { appSpecific: true },
  coredb: { appSpecific: true },
  licencedb: { appSpecific: false },
  _users: { appSpecific: false }
} satisfies Record<DatabaseName, { appSpecific: boolean }>

/** Only what replication and queries need. Temporary views, for one, would run a client's code here. */
const ROUTES = ['root', 'db', 'all-docs', 'bulk-get', 'changes', 'views', 'documents', '404'].map(
  name => `routes/${name}`
)

/** The replicated databases as CouchDB serves them. Everything is read-only: changes go through REST. */
export function couchInterface(databases: Databases, appType: string, account: CouchAccount): express.Express {
  const routes = couchRoutes({ mode: 'custom', overrideMode: { include: ROUTES } })
  void routes.setPouchDB(servedDatabases(databases, appType))
  const app = express()
  app.disable('x-powered-by')
  app.use(ownOriginsOnly, requireAccount(account), ...readsOnly)
  app.post('/:db/_bulk_get', answerEmptyBulkGet)
  app.use(routes)
  return app
}

function servedName(name: DatabaseName, appType: string): string {
  if (name === '_users') return name
  return [DATABASE_PREFIX, ...(SERVED[name].appSpecific ? [appType] : []), name].join('_')
}

/** Stands in for the PouchDB class that the routes open databases with: there are these and no others. */
function servedDatabases({ replicated }: Databases, appType: string) {
  const byName = new Map(
    REPLICATED_NAMES.map(name => [servedName(name, appType), withCutOffReadsFailing(replicated[name])])
  )
  function ServedPouch(name: string) {
    return byName.get(name)
  }
  return Object.assign(ServedPouch, { allDbs: async () => [...byName.keys()] })
}

/** A read of changes whose database closes meanwhile ends without results, on which the routes would throw. */
function withCutOffReadsFailing(database: PouchDB.Database): PouchDB.Database {
  const served = Object.create(database) as PouchDB.Database
  served.changes = ((options?: PouchDB.Core.ChangesOptions) => {
    const changes = database.changes(options)
    const answer = changes.then.bind(changes)
    const checked = () =>
      answer(result => (result.results ? result : Promise.reject(new Error('The database was closed'))))
    changes.then = (done, failed) => checked().then(done, failed)
    return changes
  }) as typeof database.changes
  return served
}

export function basicAuthorization({ name, password }: CouchAccount): string {
  return `Basic ${Buffer.from(`${name}:${password}`).toString('base64')}`
}

function requireAccount(account: CouchAccount): express.RequestHandler {
  const expected = basicAuthorization(account)
  return (request, response, next) => {
    if (request.get('authorization') === expected) return next()
    // Without a "www-authenticate" header, which would open the browser's own login window.
    response.status(401).json({ error: 'unauthorized', reason: 'Name or password is incorrect.' })
  }
}

/** The database answers when the last document has been read, and so never for none. */
const answerEmptyBulkGet: express.RequestHandler = (request, response, next) => {
  const { docs } = request.body as { docs?: unknown }
  if (!Array.isArray(docs))
    return void response.status(400).json({ error: 'bad_request', reason: "Missing JSON list of 'docs'" })
  if (docs.length) return next()
  response.json({ results: [] })
}

import { once, type EventEmitter } from 'node:events'
import { STATUS_CODES } from 'node:http'
import express, { type ErrorRequestHandler, type Request, type RequestHandler, type Response } from 'express'
import { couchReads, type CouchRead, type ServedDatabase } from './couchReads'
import { ownOriginsOnly } from './ownOrigins'
import type { Databases } from './databases'
import { REPLICATED_NAMES, type DatabaseName } from './documents'
import * as field from './fields'
import { refuse } from './refusal'

export interface CouchAccount {
  name: string
  password: string
}

export interface CouchInterface {
  app: express.Express
  /**
   * For when nobody asks any more. It waits for what is still being read: if a database closes meanwhile, the library
   * throws where nobody can catch it.
   */
  close(): Promise<void>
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

/** Ten thousand documents can be named in it. */
const BODY_LIMIT = '1mb'

/** The replicated databases as CouchDB serves them. Everything is read-only: changes go through REST. */
export function couchInterface(databases: Databases, appType: string, account: CouchAccount): CouchInterface {
  const served = new Map(REPLICATED_NAMES.map(name => [servedName(name, appType), serve(databases.replicated[name])]))
  const underWay = new Set<Promise<void>>()

  const answerWith =
    (read: CouchRead): RequestHandler =>
    (request, response, next) => {
      const database = served.get(request.params.db) ?? refuse('There is no such database.', 404)
      const reading = send(read, database, request, response)
        .catch(next)
        .finally(() => underWay.delete(reading))
      underWay.add(reading)
    }

  const app = express()
  app.disable('x-powered-by')
  app.use(ownOriginsOnly, requireAccount(account), express.json({ limit: BODY_LIMIT, type: () => true }))
  app.get('/', (_request, response) => void response.json({ couchdb: 'Welcome' }))
  for (const read of couchReads) for (const verb of read.verbs) app[verb](`/:db${read.path}`, answerWith(read))
  app.use(refuseOthers, answerError)
  return {
    app,
    async close() {
      for (const { news } of served.values()) news.cancel()
      await Promise.all(underWay)
    }
  }
}

function serve(database: PouchDB.Database) {
  const news = database.changes({ live: true, since: 'now' })
  return { database, news: news.setMaxListeners(0) as typeof news & EventEmitter }
}

function servedName(name: DatabaseName, appType: string): string {
  if (name === '_users') return name
  return [DATABASE_PREFIX, ...(SERVED[name].appSpecific ? [appType] : []), name].join('_')
}

export function basicAuthorization({ name, password }: CouchAccount): string {
  return `Basic ${Buffer.from(`${name}:${password}`).toString('base64')}`
}

/** Without a "www-authenticate" header, which would open the browser's own login window. */
function requireAccount(account: CouchAccount): RequestHandler {
  const expected = basicAuthorization(account)
  return (request, _response, next) =>
    request.get('authorization') === expected ? next() : refuse('Name or password is incorrect.', 401)
}

async function send(read: CouchRead, served: ServedDatabase, request: Request, response: Response): Promise<void> {
  const closed = new AbortController()
  response.on('close', () => closed.abort())
  const query = Object.entries(request.query).map(([name, value]): [string, unknown] => [name, field.fromJson(value)])
  const question = { ...Object.fromEntries(query), ...(request.body as object), ...request.params }
  response.type('json')
  for await (const part of read.answer(served, question, closed.signal))
    if (!response.write(part)) await once(response, 'drain', { signal: closed.signal })
  response.end()
}

function refuseOthers({ method }: Request): void {
  if (method === 'GET' || method === 'HEAD') refuse('missing', 404)
  refuse('This account may only read.', 403)
}

const answerError: ErrorRequestHandler = (error: Error & { status?: number }, _request, response, _next) => {
  // Nobody waits for the answer any more.
  if (response.destroyed) return
  const { message, status = 500 } = error
  if (status >= 500) console.error(error)
  // Half an answer must not pass for a whole one.
  if (response.headersSent) return void response.destroy()
  response.status(status).json({ error: STATUS_CODES[status]?.toLowerCase().replaceAll(' ', '_'), reason: message })
}

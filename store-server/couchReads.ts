import express, {
  type ErrorRequestHandler,
  type NextFunction,
  type Request,
  type RequestHandler,
  type Response
} from 'express'
import { z } from 'zod'
import * as field from './fields'
import { readInput } from './readInput'

const flag = z.boolean()
const count = z.int().min(0)
const ids = z.array(z.string())
const revision = z.string().regex(/^\d+-/)
/** "<design document>/<function>", also one that every object has from birth: the database would run that as text. */
const functionName = z.string().refine(name => name.split('/').every(part => field.key.safeParse(part).success))

const rows = {
  limit: count,
  skip: count,
  descending: flag,
  inclusive_end: flag,
  include_docs: flag,
  attachments: flag,
  conflicts: flag,
  update_seq: flag
}
const range = <Key extends z.ZodType>(key: Key) => ({
  key,
  keys: z.array(key),
  startkey: key,
  start_key: key,
  endkey: key,
  end_key: key
})

interface Read {
  path: RegExp
  /** A question that is too long for an address comes as a body. */
  isPosted?: boolean
  parameters: z.ZodObject
}

/**
 * What clients ask of the databases; the last entry takes in all other paths. The library takes any parameter
 * for an option of its own, and throws at some where nobody can catch it. So it gets only these.
 */
const READS: Read[] = [
  {
    path: /^\/[^/]+\/_changes\/?$/,
    isPosted: true,
    parameters: z.object({
      feed: z.enum(['normal', 'longpoll']),
      since: z.union([count, z.literal('now')]),
      limit: count,
      style: z.enum(['main_only', 'all_docs']),
      // Each sends a line: more often would be a flood.
      heartbeat: z.union([z.int().min(1000), flag]),
      timeout: count,
      seq_interval: count,
      filter: functionName,
      view: functionName,
      doc_ids: ids,
      descending: flag,
      include_docs: flag,
      attachments: flag,
      conflicts: flag,
      update_seq: flag
    })
  },
  {
    path: /^\/[^/]+\/_all_docs\/?$/,
    isPosted: true,
    parameters: z.object({ ...rows, ...range(z.string()) })
  },
  {
    path: /^\/[^/]+\/_design\/[^/]+\/_view\/[^/]+\/?$/,
    isPosted: true,
    parameters: z.object({
      ...rows,
      ...range(z.json()),
      reduce: flag,
      group: flag,
      group_level: count,
      stale: z.enum(['ok', 'update_after'])
    })
  },
  {
    path: /^\/[^/]+\/_bulk_get\/?$/,
    isPosted: true,
    parameters: z.object({
      docs: z.array(z.object({ id: z.string(), rev: revision.optional() })),
      revs: flag,
      attachments: flag
    })
  },
  {
    path: /^/,
    parameters: z.object({
      rev: revision,
      revs: flag,
      revs_info: flag,
      open_revs: z.union([z.literal('all'), z.array(revision)]),
      conflicts: flag,
      attachments: flag
    })
  }
]

const BODY_LIMIT = '64mb'

/** Lets only reading requests through, each with the parameters that clients use. */
export const readsOnly: (RequestHandler | ErrorRequestHandler)[] = [
  refuseWrites,
  express.json({ limit: BODY_LIMIT }),
  checkParameters,
  answerError
]

const readOf = (path: string): Read => READS.find(read => read.path.test(path))!

function refuseWrites({ method, path }: Request, response: Response, next: NextFunction): void {
  if (['GET', 'HEAD'].includes(method) || (method === 'POST' && readOf(path).isPosted)) return next()
  response.status(403).json({ error: 'forbidden', reason: 'This account may only read.' })
}

function checkParameters(request: Request, _response: Response, next: NextFunction): void {
  const parameters = readOf(request.path).parameters.partial()
  // Texts come with quotes or without.
  const query = readInput(parameters, changeValues(request.query, field.fromJson))
  // The library reads each text as JSON, so it gets exactly what was checked here.
  request.query = changeValues(query, value => JSON.stringify(value))
  request.body = readInput(parameters, request.body)
  next()
}

const changeValues = <Value, Changed>(record: Record<string, Value>, change: (value: Value) => Changed) =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => [name, change(value)]))

function answerError(error: Error & { status?: number }, _request: Request, response: Response, next: NextFunction) {
  if (!error.status || error.status >= 500) return next(error)
  response.status(error.status).json({ error: 'bad_request', reason: error.message })
}

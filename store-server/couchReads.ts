/**
 * What clients read of a database, in the form that CouchDB gives it. An answer is a text that comes in parts: a long
 * list is read and sent a page at a time, and needs no more memory than a short one.
 */
import { once, type EventEmitter } from 'node:events'
import { setTimeout as wait } from 'node:timers/promises'
import { z } from 'zod'
import { readInput } from './readInput'

type Parts = AsyncGenerator<string>
type Pages = AsyncGenerator<unknown[]>

export interface ServedDatabase {
  database: PouchDB.Database
  /** Has an event "change" for each. One for all who wait: of more than ten the library would warn. */
  news: EventEmitter
}

export interface CouchRead {
  /** A question that is too long for an address is posted. */
  verbs: readonly ('get' | 'post')[]
  /** Behind the name of the database. */
  path: string
  /** `signal` is aborted when nobody waits for the answer any more. */
  answer(served: ServedDatabase, question: object, signal: AbortSignal): Parts
}

const PAGE_SIZE = 100
/** Then the client asks again. Whoever stands between would take a long silence for an outage. */
const LONGEST_WAIT_MS = 20_000

const flag = z.boolean().optional()
const text = z.string().optional()
const count = z.int().min(0)
/** What is below "_local/" is the server's own. */
const id = z.string().regex(/^(_design\/|[^_])/)
const viewKey = z.json().optional()
/** Other servers know it. An answer that left it out would be a wrong one. */
const notServed = z.literal(false).optional()

const questions = {
  database: z.object({ db: z.string() }),
  changes: z.object({
    feed: z.enum(['normal', 'longpoll']).optional(),
    since: z.union([count, z.literal('now')]).default(0),
    limit: count.default(Infinity),
    style: z.enum(['main_only', 'all_docs']).optional(),
    include_docs: flag,
    doc_ids: z.array(id).optional(),
    filter: z.literal('_doc_ids').optional(),
    descending: notServed
  }),
  /**
   * Without `latest`: for a revision that it does not know, the library would then never answer. What was changed
   * meanwhile comes with the next changes.
   */
  revisions: z.object({ docs: z.array(z.object({ id, rev: text })), revs: flag }),
  documents: z.object({
    key: id.optional(),
    keys: z.array(id).optional(),
    startkey: text,
    endkey: text,
    inclusive_end: flag,
    skip: count.default(0),
    limit: count.default(Infinity),
    include_docs: flag,
    attachments: flag,
    descending: notServed
  }),
  view: z.object({
    design: z.string(),
    view: z.string(),
    key: viewKey,
    keys: z.array(z.json()).optional(),
    startkey: viewKey,
    endkey: viewKey,
    inclusive_end: flag,
    descending: flag,
    skip: count.optional(),
    limit: count.optional(),
    include_docs: flag
  }),
  document: z.object({
    id,
    rev: text,
    revs: flag,
    open_revs: z.union([z.literal('all'), z.array(z.string())]).optional(),
    conflicts: flag
  })
}
type Question<Name extends keyof typeof questions> = z.output<(typeof questions)[Name]>

const SHORT = ['get'] as const
const LONG = ['get', 'post'] as const

export const couchReads = [
  read(SHORT, '', questions.database, describe),
  read(LONG, '/_changes', questions.changes, changes),
  read(LONG, '/_bulk_get', questions.revisions, revisions),
  read(LONG, '/_all_docs', questions.documents, documents),
  read(LONG, '/_design/:design/_view/:view', questions.view, viewRows),
  read(SHORT, '/:id(_design/[^/]+|[^/]+)', questions.document, document)
]

/** What the question's schema does not name, such as how long to wait, changes no answer. */
function read<Asked extends z.ZodType>(
  verbs: CouchRead['verbs'],
  path: string,
  question: Asked,
  answer: (served: ServedDatabase, question: z.output<Asked>, signal: AbortSignal) => Parts
): CouchRead {
  return { verbs, path, answer: (served, sent, signal) => answer(served, readInput(question, sent), signal) }
}

async function* describe({ database }: ServedDatabase, { db }: Question<'database'>): Parts {
  const { doc_count, update_seq } = await database.info()
  yield JSON.stringify({ db_name: db, doc_count, update_seq })
}

async function* document({ database }: ServedDatabase, { id, ...options }: Question<'document'>): Parts {
  yield JSON.stringify(await database.get(id, options))
}

async function* revisions({ database }: ServedDatabase, { docs, revs }: Question<'revisions'>): Parts {
  const readPage = async (page: typeof docs) => (await database.bulkGet({ docs: page, revs })).results
  yield '{"results":['
  yield* entriesOf(inPages(docs, readPage))
  yield ']}'
}

async function* documents(
  { database }: ServedDatabase,
  { keys, skip, limit, ...wanted }: Question<'documents'>
): Parts {
  const { doc_count } = await database.info()
  const { include_docs, attachments } = wanted
  const readPage = async (page: string[]) => (await database.allDocs({ keys: page, include_docs, attachments })).rows
  yield `{"total_rows":${doc_count},"offset":${skip},"rows":[`
  yield* entriesOf(
    keys ? inPages(keys.slice(skip, skip + limit), readPage) : documentsInRange(database, { ...wanted, skip }, limit)
  )
  yield ']}'
}

async function* documentsInRange(database: PouchDB.Database, range: object, limit: number): Pages {
  for (let left = limit; left > 0; left -= PAGE_SIZE) {
    const { rows } = await database.allDocs({ ...range, limit: Math.min(left, PAGE_SIZE) })
    yield rows
    if (rows.length < PAGE_SIZE) return
    // No id can stand between these two.
    range = { ...range, skip: 0, startkey: `${rows[PAGE_SIZE - 1].id}\u0000` }
  }
}

/** The rows come at once, all of one moment. Only their documents are read in pages. */
async function* viewRows(
  { database }: ServedDatabase,
  { design, view, include_docs, ...wanted }: Question<'view'>
): Parts {
  const { total_rows, offset, rows } = await database.query(`${design}/${view}`, wanted)

  async function withDocuments(page: typeof rows) {
    const documents = await database.allDocs({ keys: page.map(row => row.id as string), include_docs: true })
    return page.map((row, index) => ({ ...documents.rows[index], ...row }))
  }
  yield `{"total_rows":${total_rows},"offset":${offset},"rows":[`
  yield* entriesOf(inPages(rows, include_docs ? withDocuments : async page => page))
  yield ']}'
}

async function* changes(
  { database, news }: ServedDatabase,
  { feed, filter: _filter, since: asked, limit, ...wanted }: Question<'changes'>,
  signal: AbortSignal
): Parts {
  const newest = async () => Number((await database.info()).update_seq)
  let since = asked === 'now' ? await newest() : asked

  async function* pages(): Pages {
    for (let left = limit; left > 0; left -= PAGE_SIZE) {
      const end = await newest()
      const size = Math.min(left, PAGE_SIZE)
      const { results, last_seq } = await database.changes({ ...wanted, since, limit: size })
      // Those that were not asked for are passed too.
      since = Math.max(Number(last_seq), results.length < size ? end : 0)
      yield results
      if (results.length < size) return
    }
  }
  const silence = feed === 'longpoll' && wait(LONGEST_WAIT_MS, 'silence', { ref: false })
  // The news lag behind after a big write, and tell then of what the client has already.
  while (silence && since >= (await newest())) {
    if ((await Promise.race([once(news, 'change', { signal }), silence])) === 'silence') break
  }
  yield '{"results":['
  yield* entriesOf(pages())
  yield `],"last_seq":${since}}`
}

async function* inPages<Entry>(list: Entry[], readPage: (page: Entry[]) => Promise<unknown[]>): Pages {
  for (let start = 0; start < list.length; start += PAGE_SIZE)
    yield await readPage(list.slice(start, start + PAGE_SIZE))
}

/** The text between the brackets of a list. */
async function* entriesOf(pages: Pages): Parts {
  let separator = ''
  for await (const page of pages) {
    if (!page.length) continue
    yield separator + JSON.stringify(page).slice(1, -1)
    separator = ','
  }
}

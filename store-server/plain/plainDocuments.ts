/** The replicated databases: each document has the fields that are promised of its kind, and no others. */
import type { RequestListener, ServerResponse } from 'node:http'
import { promisedDocuments } from './documents'
import { promisedRow } from './documents/transactions'

export const plainDocuments =
  (served: RequestListener): RequestListener =>
  (request, response) => {
    const parts: string[] = []
    const end = response.end.bind(response) as (text: string) => ServerResponse
    response.write = (part: string) => parts.push(part) > 0
    response.end = ((part: unknown = '') => {
      const text = parts.join('') + String(part)
      if (!response.headersSent) response.removeHeader('content-length')
      return end(text && JSON.stringify(JSON.parse(text, withPromisedFields)))
    }) as typeof response.end
    served(request, response)
  }

interface Served {
  _id?: unknown
  _rev?: unknown
  /** Nothing else is left of it. */
  _deleted?: boolean
  /** Of a view's row. */
  key?: unknown
  value?: unknown
}

/**
 * Whatever is asked for, documents are the records with an id and a revision, and what begins with "_" is CouchDB's own.
 * Only views of transactions give texts.
 */
function withPromisedFields(_name: string, value: unknown): unknown {
  const { _id: id, _rev, _deleted, key, value: ofRow } = (value ?? {}) as Served
  if (id === undefined && key !== undefined && typeof ofRow === 'string')
    return { ...(value as object), value: promisedRow(ofRow) }
  if (typeof id !== 'string' || !_rev || _deleted || id.startsWith('_')) return value
  const own = Object.entries(value as object).filter(([name]) => name.startsWith('_'))
  return { ...promised(id, value as object), ...Object.fromEntries(own) }
}

function promised(id: string, document: object): object {
  const [, shape] = Object.entries(promisedDocuments).find(([start]) => id.startsWith(start)) ?? []
  return shape ? (shape.parse(document) as object) : {}
}

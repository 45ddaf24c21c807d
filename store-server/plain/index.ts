/**
 * A store server that keeps its word, and does no more. The shop's own server is a closed program: all that a client can
 * count on stands in `calls/`, `documents/` and `pushes.ts`. This layer lies before the stand-in, which knows nothing of
 * it: it takes from each answer what nobody has promised, and tells of each question that no store server need understand.
 */
import type { RequestListener } from 'node:http'
import type { Push } from '../pushes'
import { plainCalls } from './plainCalls'
import { plainDocuments } from './plainDocuments'
import { plainPush } from './pushes'

/** Gets a sentence about each thing that a client has asked beyond the contract. */
export type TellBreach = (breach: string) => void

export interface PlainLayer {
  calls(served: RequestListener): RequestListener
  databases(served: RequestListener): RequestListener
  push(push: Push): Push
}

export const plainLayer = (tell: TellBreach): PlainLayer => ({
  calls: served => plainCalls(served, tell),
  databases: plainDocuments,
  push: plainPush
})

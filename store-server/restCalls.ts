import type { DocumentStore } from './documentStore'
import type { Push } from './pushes'
import { refuse } from './refusal'
import type { Session } from './sessions'
import type { SettingsDocument } from './settings/defaultSettings'
import type { Shop } from './shop'

export type Verb = 'get' | 'post' | 'put' | 'delete'

/** What a call works with. Everything written through it is stored when the call has succeeded, all at once. */
export interface CallContext {
  maindb: DocumentStore
  coredb: DocumentStore
  users: DocumentStore
  /** Passwords; never copied to a device. */
  secrets: DocumentStore
  session: Session
  settings: SettingsDocument
  /** What follows the call's own address, decoded: "anna" of "employees/anna". */
  subject: string
  /** Sends a Socket.IO message once the call has succeeded. */
  push: Push
  /** The server itself, for calls that concern all of its data at once. */
  shop: Shop
}

/**
 * One REST call. `input` is the JSON body, or the query of a GET. It comes from outside: declare the
 * fields you read and check them, with `refuse('clear text')` for what can't be done.
 */
export interface RestCall {
  verb: Verb
  /** The right that the user must have: "employees.create". */
  right?: `${string}.${string}`
  /** Needs no login. */
  isOpen?: boolean
  answer(context: CallContext, input: object): unknown
}

/** REST key ("sales/additemRestApi") to its call; a key with several verbs has a list. */
export type RestCalls = Record<string, RestCall | RestCall[]>

/** For a call that clients know and this server doesn't carry out: they get `reason`, not a success. */
export function refusedCall(verb: Verb, reason: string): RestCall {
  return { verb, answer: () => refuse(reason, 501) }
}

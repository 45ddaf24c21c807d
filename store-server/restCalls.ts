import type { DocumentStore } from './documentStore'
import type { Session } from './sessions'
import type { SettingsDocument } from './settings/defaultSettings'

export type Verb = 'get' | 'post' | 'put' | 'delete'

/** What a call works with. Everything written through it is stored when the call has succeeded, all at once. */
export interface CallContext {
  maindb: DocumentStore
  coredb: DocumentStore
  users: DocumentStore
  session: Session
  settings: SettingsDocument
  /** What follows the call's own address, decoded: "anna" of "employees/anna". */
  subject: string
  /** Sends a Socket.IO message once the call has succeeded. */
  push(message: string, payload: unknown): void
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

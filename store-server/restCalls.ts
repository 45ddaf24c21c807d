import { z } from 'zod'
import type { PermissionMap } from './documents'
import type { DocumentStore } from './documentStore'
import { hasRight, type Right } from './people/permissions'
import type { Push } from './pushes'
import { readInput } from './readInput'
import { refuse } from './refusal'
import type { Session } from './sessions'
import type { SettingsDocument } from './settings/defaultSettings'
import type { Shop } from './shop'

export type Verb = 'get' | 'post' | 'put' | 'delete'

/** What a call works with. Everything written through it is stored when the call has succeeded, all at once. */
export interface CallContext {
  maindb: DocumentStore
  coredb: DocumentStore
  licencedb: DocumentStore
  users: DocumentStore
  /** Passwords; never copied to a device. */
  secrets: DocumentStore
  session: Session
  /** The machine that calls, and the page on it. */
  caller?: string
  /** Of the sale that its till shows, where several can have it open. */
  shownVersion?: number
  settings: SettingsDocument
  /** What follows the call's own address, decoded: "anna" of "employees/anna". */
  subject: string
  /** Sends a Socket.IO message once the call has succeeded. */
  push: Push
  /** The server itself, for calls that concern all of its data at once. */
  shop: Shop
}

/** Who may make a call. Every call says it, reading ones too: some GETs write. */
export type Access =
  /** The user must have this right, or one of these. */
  | { right: Right | readonly Right[]; noRight?: never; noLogin?: never }
  /** The reason why everybody who is logged in may. */
  | { noRight: string; right?: never; noLogin?: never }
  /** The reason why anybody may. */
  | { noLogin: string; right?: never; noRight?: never }

interface CallDefinition<Input extends z.ZodType> {
  verb: Verb
  /** Needed besides, for the screen that has the call's button: stored bills are changed from the reports alone. */
  alsoRight?: Right
  /** No other call waits for it. It stores nothing: neither documents nor the session. */
  onlyReads?: true
  /** A file, pictures or a long list may be sent to it. Any other call takes no more than a form holds. */
  takesMuch?: true
  /** The JSON body, or the query of a GET, made of the pieces in `fields.ts`. Absent: the call reads none. */
  input?: Input
  /** Gets only what `input` lets through. `refuse('clear text')` for what can't be done. */
  answer(context: CallContext, input: z.output<Input>): unknown
}

/** Made by `restCall`. */
export type RestCall = Access & {
  verb: Verb
  alsoRight?: Right
  onlyReads?: true
  takesMuch?: true
  input: z.ZodType
  answer(context: CallContext, sent: object): unknown
}

export const mayMake = ({ right, alsoRight }: RestCall, permissions: PermissionMap): boolean =>
  (!right || [right].flat().some(one => hasRight(permissions, one))) && (!alsoRight || hasRight(permissions, alsoRight))

/** For what a call turns out to need besides its own right: a table's bill isn't paid like a sale of the counter. */
export function needRight({ session }: Pick<CallContext, 'session'>, rights: readonly Right[]): void {
  if (!rights.some(right => hasRight(session.permissions, right))) refuseRight(session)
}

export const refuseRight = ({ user }: Session): never => refuse(`${user.first_name} has no permission for this.`, 403)

/** REST key ("sales/additemRestApi") to its call; a key with several verbs has a list. */
export type RestCalls = Record<string, RestCall | RestCall[]>

export const NO_INPUT = z.object({})

/** One REST call; `modules/customers.ts` is the model. */
export function restCall<Input extends z.ZodType = typeof NO_INPUT>(call: Access & CallDefinition<Input>): RestCall {
  const input = call.input ?? NO_INPUT
  return { ...call, input, answer: (context, sent) => call.answer(context, readInput(input, sent) as z.output<Input>) }
}

/** For a call that clients know and this server doesn't carry out: they get `reason`, not a success. */
export function refusedCall(verb: Verb, reason: string): RestCall {
  return restCall({ verb, noRight: 'It does nothing.', answer: () => refuse(reason, 501) })
}

/** The calls of all modules by key. Two of one key and verb are a mistake: one of them would never be asked. */
export function registerCalls(modules: RestCalls[]): Map<string, RestCall[]> {
  const registry = new Map<string, RestCall[]>()
  for (const [key, calls] of modules.flatMap(module => Object.entries(module))) {
    for (const call of [calls].flat()) {
      const others = registry.get(key) ?? []
      if (others.some(({ verb }) => verb === call.verb)) throw new Error(`There are two calls "${call.verb} ${key}"`)
      registry.set(key, [...others, call])
    }
  }
  return registry
}

import { randomUUID } from 'node:crypto'
import type { EmployeeDocument, PermissionMap } from './documents'
import type { DocumentStore } from './documentStore'
import { noStoredCarts, type StoredCarts } from './openCarts'
import { employeeId, permissionsOf } from './people/employees'
import { Refusal } from './refusal'
import type { CallContext } from './restCalls'

/**
 * What the server holds for a session between calls, such as the sale in progress. Each feature adds
 * its own member with `declare module`. A refused call leaves it as it was, so change it freely.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by the features
export interface SessionState {}

export interface Session extends StoredCarts {
  id: string
  user: EmployeeDocument
  permissions: PermissionMap
  /** What the device said at its login: "MobileApp", "DeskTopApp". */
  clientType?: string
  state: Partial<SessionState>
  /** The device that logged in. */
  deviceId?: string
}

export interface Sessions {
  isOpen(id?: string): boolean
  /** The session as a call may change it: a copy, with the user as stored now. A guest's when there is none. */
  open(id: string | undefined, users: DocumentStore): Promise<Session>
  /** Keeps what a successful call made of the session that it was given under `id`. */
  keep(id: string | undefined, session: Session): void
  /** Of the carts of several tabs, so that none stays out of reach: one without a session, else the one used longest ago. */
  leastUsed(cartsIds: string[]): string | undefined
  /** For whoever takes these carts over: were their former session still in use, they would seem to be completed there. */
  endThatOf(cartsId: string): void
  /** Ends this user's sessions, or everybody's. Their carts stay on disk. */
  logOut(userName?: string, except?: Session): void
}

const NOBODY: EmployeeDocument = {
  _id: '',
  type: 'user',
  name: '',
  profile: '',
  roles: [],
  APP_TYPE: '',
  person_id: '',
  first_name: '',
  last_name: ''
}

export const newSession = (user: EmployeeDocument): Session => ({
  id: randomUUID(),
  user,
  permissions: permissionsOf(user),
  state: {},
  ...noStoredCarts()
})

export const guestSession = (): Session => newSession(NOBODY)

/** Once the shop has other data, everybody has to log in again. Only the caller may stay in. */
export function endOtherSessions(context: CallContext, mayStay: boolean): void {
  const { shop, session } = context
  shop.sessions.logOut()
  context.session = mayStay ? { ...session, state: {} } : guestSession()
}

export const isLoggedIn = (session: Session): boolean => session.user.name !== ''

export const sessionEnded = () => new Refusal('Your session has ended. Please log in again.', 401)

type KeptSession = Omit<Session, 'id' | 'user' | 'permissions'> & { userName: string }

export function createSessions(): Sessions {
  const kept = new Map<string, KeptSession>()

  return {
    isOpen: (id = '') => kept.has(id),

    async open(id = '', users) {
      const { userName, ...known } = kept.get(id) ?? {}
      const user = userName && (await users.get<EmployeeDocument>(employeeId(userName)))
      return user ? { ...newSession(user), ...structuredClone(known), id } : guestSession()
    },

    keep(formerId = '', { id, permissions: _renewed, user, ...session }) {
      kept.delete(formerId)
      if (user.name) kept.set(id, { ...session, userName: user.name })
    },

    leastUsed(cartsIds) {
      // Each call puts its session last.
      const used = [...kept.values()].map(session => session.cartsId)
      return cartsIds.toSorted((one, other) => used.indexOf(one) - used.indexOf(other))[0]
    },

    endThatOf(cartsId) {
      for (const [id, session] of kept) if (session.cartsId === cartsId) kept.delete(id)
    },

    logOut(userName, except) {
      for (const [id, session] of kept)
        if (id !== except?.id && (!userName || session.userName === userName)) kept.delete(id)
    }
  }
}

import { randomUUID } from 'node:crypto'
import type { EmployeeDocument, PermissionMap } from './documents'
import type { DocumentStore } from './documentStore'
import { employeeId, permissionsOf } from './people/employees'

/**
 * What the server holds for a session between calls, such as the sale in progress. Each feature adds
 * its own member with `declare module`. A refused call leaves it as it was, so change it freely.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by the features
export interface SessionState {}

export interface Session {
  id: string
  user: EmployeeDocument
  permissions: PermissionMap
  state: Partial<SessionState>
}

export interface Sessions {
  /** The session as a call may change it: a copy, with the user as stored now. A guest's when there is none. */
  open(id: string | undefined, users: DocumentStore): Promise<Session>
  /** Keeps what a successful call made of the session that it was given under `id`. */
  keep(id: string | undefined, session: Session): void
  /** Drops what is in progress everywhere; everybody stays logged in. */
  clearStates(): void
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
  state: {}
})

export const guestSession = (): Session => newSession(NOBODY)

export const isLoggedIn = (session: Session): boolean => session.user.name !== ''

export function createSessions(): Sessions {
  const kept = new Map<string, { userName: string; state: Partial<SessionState> }>()

  return {
    async open(id = '', users) {
      const known = kept.get(id)
      const user = known && (await users.get<EmployeeDocument>(employeeId(known.userName)))
      return user ? { ...newSession(user), id, state: structuredClone(known.state) } : guestSession()
    },

    keep(id = '', session) {
      kept.delete(id)
      if (isLoggedIn(session)) kept.set(session.id, { userName: session.user.name, state: session.state })
    },

    clearStates() {
      for (const session of kept.values()) session.state = {}
    }
  }
}

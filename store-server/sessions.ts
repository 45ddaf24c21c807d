import { randomUUID } from 'node:crypto'
import type { EmployeeDocument, PermissionMap } from './documents'
import type { DocumentStore } from './documentStore'
import { employeeId, permissionsOf } from './people/employees'
import type { CallContext } from './restCalls'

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
  /** What the device said at its login: "MobileApp", "DeskTopApp". */
  clientType?: string
  state: Partial<SessionState>
  /** The device that logged in. */
  deviceId?: string
}

export interface Sessions {
  /** The session as a call may change it: a copy, with the user as stored now. A guest's when there is none. */
  open(id: string | undefined, users: DocumentStore): Promise<Session>
  /** Keeps what a successful call made of the session that it was given under `id`. */
  keep(id: string | undefined, session: Session): void
  /**
   * Hands over what this user has left on this device, by a reload or a logout. The session that had it ends: were
   * it still in use, its carts would seem to have been completed.
   */
  takeLeftCarts(userName: string, deviceId: string): LeftCarts
  /** After a new password: this user's sessions end as at a logout, so each device's next login finds its cart. */
  logOut(userName: string, except: Session): void
  /** Ends this user's sessions, or everybody's, and drops their carts too. */
  drop(userName?: string): void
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

/**
 * For whatever replaces the shop's data, such as a reset, once the new data is there: no cart fits it any
 * more, and everybody has to log in again. Only the caller stays in, if the new data still has that user.
 */
export async function endOtherSessions(context: CallContext): Promise<void> {
  const { shop, session, users } = context
  shop.sessions.drop()
  context.session = (await users.get(session.user._id)) ? { ...session, state: {} } : guestSession()
}

export const isLoggedIn = (session: Session): boolean => session.user.name !== ''

interface KeptSession extends Pick<Session, 'state' | 'deviceId' | 'clientType'> {
  userName: string
  /** It is kept for its carts alone. */
  isEnded?: boolean
}

/** The device no longer knows that a cart holds what was stored before, or a table's order: that is no `sale`. */
interface LeftCarts extends Partial<Pick<SessionState, 'purchase' | 'sale'>> {
  /** A table's bill, of which something is paid. */
  paidBill?: SessionState['sale']
}

const leftCarts = ({ state: { purchase, sale } }: KeptSession): LeftCarts => ({
  ...(sale && isBegun(sale) && !sale.loaded && { sale }),
  ...(sale?.loaded && sale.payments.length && { paidBill: sale }),
  ...(purchase && isBegun(purchase) && { purchase })
})

const isBegun = ({ edited, lines, payments }: SessionState['purchase' | 'sale']) =>
  !edited && lines.length + payments.length > 0

const hasLeftCarts = (session: KeptSession) => Object.keys(leftCarts(session)).length > 0

export function createSessions(): Sessions {
  const kept = new Map<string, KeptSession>()

  function end(id: string): void {
    const session = kept.get(id)
    if (session?.deviceId && hasLeftCarts(session)) session.isEnded = true
    else kept.delete(id)
  }

  return {
    async open(id = '', users) {
      const known = kept.get(id)
      const user = known && !known.isEnded && (await users.get<EmployeeDocument>(employeeId(known.userName)))
      return user
        ? {
            ...newSession(user),
            id,
            deviceId: known.deviceId,
            clientType: known.clientType,
            state: structuredClone(known.state)
          }
        : guestSession()
    },

    keep(id = '', session) {
      end(id)
      const { clientType, deviceId, state, user } = session
      if (isLoggedIn(session)) kept.set(session.id, { userName: user.name, clientType, deviceId, state })
    },

    takeLeftCarts(userName, deviceId) {
      for (const [id, left] of kept) {
        if (left.userName !== userName || left.deviceId !== deviceId || !hasLeftCarts(left)) continue
        kept.delete(id)
        return leftCarts(left)
      }
      return {}
    },

    logOut(userName, except) {
      for (const [id, session] of kept) if (session.userName === userName && id !== except.id) end(id)
    },

    drop(userName) {
      for (const [id, session] of kept) if (!userName || session.userName === userName) kept.delete(id)
    }
  }
}

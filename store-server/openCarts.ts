/**
 * What staff have begun is on disk: whoever logs in again on the same device finds it, also after the server was
 * killed. It goes into the same write as everything else that a call changes, so a stored sale and its emptied cart
 * can't part.
 */
import { randomUUID } from 'node:crypto'
import type { StoredDocument } from './documents'
import { LOCAL_PREFIX, type DocumentStore } from './documentStore'
import { FORM, isReadable, isShared, type OpenSale } from './sales/openSale/openSale'
import type { Session, Sessions, SessionState } from './sessions'

type Carts = Pick<Partial<SessionState>, 'purchase' | 'sale'>

/** What a session knows of its carts on disk. */
export interface StoredCarts {
  cartsId: string
  /** As they were written last. */
  storedCarts: string
}

interface CartsDocument extends StoredDocument {
  form: number
  /** As text, because the database takes ten times as long for a record of many lines. A scan waits for it. */
  text: string
}

/** There is no other way to list local documents. */
interface CartsList extends StoredDocument {
  owners: Record<string, { userName: string; deviceId: string; isToldUnreadable?: true }>
}

const LIST_ID = `${LOCAL_PREFIX}carts`
const documentId = (cartsId: string) => `${LIST_ID}_${cartsId}`
const NO_CARTS = '{}'

export const noStoredCarts = (): StoredCarts => ({ cartsId: randomUUID(), storedCarts: NO_CARTS })

/**
 * A stored sale that was opened stays as it is stored, and a table's bill and a delivery live with their orders: a device
 * that has begun anew no longer knows of them.
 */
function begunCarts({ purchase, sale }: Session['state']): Carts {
  return {
    ...(sale && isBegun(sale) && !isShared(sale) && { sale }),
    ...(purchase && isBegun(purchase) && { purchase })
  }
}

const isBegun = ({ edited, lines, payments }: SessionState['purchase' | 'sale']) =>
  !edited && lines.length + payments.length > 0

/** Called with each change of a session. Without a device nobody could find the carts again. */
export async function storeCarts(maindb: DocumentStore, session: Session): Promise<void> {
  const { cartsId, deviceId, storedCarts, user } = session
  if (!deviceId) return
  session.storedCarts = JSON.stringify(begunCarts(session.state))
  if (session.storedCarts === storedCarts) return
  if (session.storedCarts === NO_CARTS) return removeCarts(maindb, id => id === cartsId)
  const document: CartsDocument = { _id: documentId(cartsId), form: FORM, text: session.storedCarts }
  maindb.put(document)
  if (storedCarts !== NO_CARTS) return
  const list = await cartsList(maindb)
  list.owners[cartsId] = { userName: user.name, deviceId }
  maindb.put(list)
}

/** This user's, or everybody's. */
export async function begunBy(maindb: DocumentStore, userName?: string): Promise<Carts[]> {
  const owners = Object.entries((await cartsList(maindb)).owners)
  const wanted = owners.filter(([, owner]) => !userName || owner.userName === userName)
  const stored = await Promise.all(wanted.map(([id]) => maindb.get<CartsDocument>(documentId(id))))
  return stored.flatMap(carts => (carts && readCarts(carts)) ?? [])
}

/**
 * What this user has left on this device by a reload, a logout or the end of the server. What another version of the
 * program has written stays on disk for it, and is told once.
 */
export async function leftCarts(
  maindb: DocumentStore,
  sessions: Sessions,
  userName: string,
  deviceId: string | undefined
): Promise<{ left?: StoredCarts & { state: Carts }; loss?: 'unreadable' | 'replaced' }> {
  const list = await cartsList(maindb)
  const readable = new Map<string, StoredCarts & { state: Carts }>()
  let loss: 'unreadable' | 'replaced' | undefined
  for (const [cartsId, owner] of Object.entries(list.owners)) {
    if (owner.userName !== userName || owner.deviceId !== deviceId) continue
    const stored = await maindb.get<CartsDocument>(documentId(cartsId))
    const state = stored && readCarts(stored)
    if (state) readable.set(cartsId, { cartsId, state, storedCarts: stored.text })
    else if (!stored) {
      loss = 'replaced'
      delete list.owners[cartsId]
    } else if (!owner.isToldUnreadable) {
      loss = 'unreadable'
      owner.isToldUnreadable = true
    }
  }
  if (loss) maindb.put(list)
  return { left: readable.get(sessions.leastUsed([...readable.keys()]) ?? ''), loss }
}

function readCarts({ form, text }: CartsDocument): Carts | undefined {
  // The first version had no text.
  const carts = form === FORM && text ? (JSON.parse(text) as Carts) : undefined
  return carts && isReadable(form, carts.sale) ? carts : undefined
}

/** For what another version of the program has left: `change` gives what of a sale stays in its cart. */
export async function changeSalesInCarts(
  maindb: DocumentStore,
  change: (sale: OpenSale) => Promise<OpenSale | undefined>
): Promise<void> {
  for (const cartsId of Object.keys((await cartsList(maindb)).owners)) {
    const document = await maindb.get<CartsDocument>(documentId(cartsId))
    const carts = document && readCarts(document)
    if (!document || !carts?.sale) continue
    document.text = JSON.stringify({ ...carts, sale: await change(carts.sale) })
    if (document.text === NO_CARTS) await removeCarts(maindb, id => id === cartsId)
    else maindb.put(document)
  }
}

/** For a shop that gets the data of a backup. Their owners stay in the list, and are told at the next login. */
export async function replaceCarts(maindb: DocumentStore): Promise<void> {
  for (const cartsId of Object.keys((await cartsList(maindb)).owners)) maindb.remove(documentId(cartsId))
}

/** This user's, or everybody's. */
export const dropCarts = (maindb: DocumentStore, userName?: string) =>
  removeCarts(maindb, (_id, owner) => !userName || owner.userName === userName)

async function removeCarts(
  maindb: DocumentStore,
  isRemoved: (cartsId: string, owner: CartsList['owners'][string]) => boolean
): Promise<void> {
  const list = await cartsList(maindb)
  for (const [cartsId, owner] of Object.entries(list.owners)) {
    if (!isRemoved(cartsId, owner)) continue
    maindb.remove(documentId(cartsId))
    delete list.owners[cartsId]
  }
  maindb.put(list)
}

const cartsList = async (maindb: DocumentStore): Promise<CartsList> =>
  (await maindb.get<CartsList>(LIST_ID)) ?? { _id: LIST_ID, owners: {} }

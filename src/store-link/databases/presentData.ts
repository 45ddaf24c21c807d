/** What is true in the shop now. This device's copy may lag behind another till's change, above all on a bad network. */
import type { Services } from '../../core/services'
import { wait } from '../../core/wait'
import { withDifference } from '../../common/withDifference'
import type { Database } from '../../platform/localDatabases'
import { openedDatabase } from './openedDatabase'
import type { DatabaseName, StoredDocument } from './storedDocument'

type Read<Found> = (database: Database) => Promise<Found>

const READ_PATIENCE_MS = 3000
const NOT_FOUND = 404

/** Rejects when the store server's own database does not answer soon. */
export function readAtServer<Found>(
  { tendrikPouchSvc }: Services,
  read: Read<Found>,
  name: DatabaseName = 'maindb'
): Promise<Found> {
  const database = tendrikPouchSvc.getThisRemotePouchDB(name) ?? tendrikPouchSvc.getThisLocalPouchDB(name)
  const silence = wait(READ_PATIENCE_MS).then(() => Promise.reject(new Error("The shop's books can't be read")))
  return database ? Promise.race([read(database), silence]) : silence
}

/** Takes the device's copy where the store server's database can't be read. */
export const readPresent = <Found>(services: Services, read: Read<Found>, name: DatabaseName = 'maindb') =>
  readAtServer(services, read, name).catch(() =>
    read(openedDatabase(services.tendrikPouchSvc.getThisLocalPouchDB(name)))
  )

/** Rejects with a text for the user. */
export async function presentDocument<Doc extends StoredDocument>(
  services: Services,
  id: string,
  name?: DatabaseName
): Promise<Doc> {
  const stored = await findPresent<Doc>(services, id, name)
  if (!stored) throw 'This was deleted in the meantime.'
  return stored
}

/** Gives nothing where the shop has no such document. */
export async function findPresent<Doc extends StoredDocument>(
  services: Services,
  id: string,
  name?: DatabaseName
): Promise<Doc | undefined> {
  const { loggerSvc, pouchQuerySvc } = services
  const find = (database: Database) =>
    pouchQuerySvc.queryDocById<Doc>(id, database).catch((error: PouchDB.Core.Error) => {
      if (error.status !== NOT_FOUND) throw error
    })
  const stored = await readPresent(services, find, name).catch((error: unknown) => {
    loggerSvc.error(error)
    throw 'What is stored can’t be read at the moment, so nothing was changed. Please try again.'
  })
  return stored || undefined
}

interface StoredForm<Doc, Form> {
  id: string
  name?: DatabaseName
  /** What the form makes of the document. Absent where it takes it as it is. */
  formOf?(stored: Doc): Form
}

/**
 * What a form sends: its changes, laid over what is stored by now. Another device may have changed the rest since the
 * form was opened here.
 *
 *   overPresent(services, { id: customer._id }, customerAsOpened, customer)
 */
export async function overPresent<Form extends object, Doc extends StoredDocument = StoredDocument & Form>(
  services: Services,
  { id, name, formOf = stored => stored as object as Form }: StoredForm<Doc, Form>,
  opened: unknown,
  edited: Form
): Promise<Form> {
  return withDifference(formOf(await presentDocument<Doc>(services, id, name)), opened, edited)
}

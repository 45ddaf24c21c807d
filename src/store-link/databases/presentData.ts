/** What is true in the shop now. This device's copy may lag behind another till's change, above all on a bad network. */
import type { Services } from '../../core/services'
import { wait } from '../../core/wait'
import type { Database } from '../../platform/localDatabases'
import { openedDatabase } from './openedDatabase'
import type { DatabaseName, StoredDocument } from './storedDocument'

type Read<Found> = (database: Database) => Promise<Found>

const READ_PATIENCE_MS = 3000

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

/** What a form's changes are laid over: see `withDifference`. Rejects with a text for the user. */
export const presentDocument = <Doc extends StoredDocument>(services: Services, id: string, name?: DatabaseName) =>
  readPresent(services, database => services.pouchQuerySvc.queryDocById<Doc>(id, database), name).catch(
    (error: unknown) => {
      services.loggerSvc.error(error)
      throw 'What is stored can’t be read at the moment, so nothing was changed. Please try again.'
    }
  )

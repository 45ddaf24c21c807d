/** Which copy of the shop's transactions the queries of a service read. */
import type { Services } from '../core/services'
import type { Database } from '../platform/localDatabases'
import { openedDatabase } from '../store-link/databases/openedDatabase'

/**
 * Asked anew for each query, since handles change with every new link to a shop:
 *
 *   salesQuerySvc.setDB(() => tendrikPouchSvc.getThisRemotePouchDB('maindb'))
 */
export type DatabaseChoice = () => Database | undefined | Promise<Database | undefined>

/** A part of every service whose queries can read the replica or the store server's own database. */
export interface ChoosesDatabase {
  /** Decides for all later queries. Until then they read what is best for figures. */
  setDB(choice: DatabaseChoice): void
}

interface ChosenDatabase extends ChoosesDatabase {
  /** Rejects while no shop's database is open. */
  open(): Promise<Database>
}

export function databaseChoice(services: Services): ChosenDatabase {
  let choose: DatabaseChoice = () => databaseForFigures(services)
  return {
    setDB: choice => void (choose = choice),
    open: async () => openedDatabase(await choose())
  }
}

/** The replica, or the store server's own database while the replica is behind it. */
export const databaseForFigures = ({ tendrikPouchSvc }: Services) => tendrikPouchSvc.getThisDBForReports('maindb')

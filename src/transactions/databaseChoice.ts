/** Which copy of the shop's transactions the queries of a service read. */
import type { Services } from '../core/services'
import type { Database } from '../platform/localDatabases'

/**
 * Asked anew for each query, since handles change with every new link to a shop:
 *
 *   salesQuerySvc.setDB(() => tendrikPouchSvc.getThisRemotePouchDB('maindb'))
 */
export type DatabaseChoice = () => Database | undefined | Promise<Database | undefined>

/** A part of every service that can read from either. */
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
    async open() {
      const database = await choose()
      if (!database) throw new Error("The shop's database is not open")
      return database
    }
  }
}

/** The replica, or the store server's own database while the replica is behind it. */
export const databaseForFigures = ({ tendrikPouchSvc }: Services) => tendrikPouchSvc.getThisDBForReports('maindb')

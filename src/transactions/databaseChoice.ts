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
  /** Decides for all later queries. Until then they read the replica on the device. */
  setDB(choice: DatabaseChoice): void
}

interface ChosenDatabase extends ChoosesDatabase {
  /** Rejects while no shop's database is open. */
  open(): Promise<Database>
}

export function databaseChoice(services: Services): ChosenDatabase {
  let choose: DatabaseChoice = () => services.tendrikPouchSvc.getThisLocalPouchDB('maindb')
  return {
    setDB: choice => void (choose = choice),
    async open() {
      const database = await choose()
      if (!database) throw new Error("The shop's database is not open")
      return database
    }
  }
}

/** For reports and dues: the replica, but on a phone the store server's own while the first copy is under way. */
export function databaseForFigures({ appState, tendrikPouchSvc }: Services): Database | undefined {
  const isOffsite = appState.offsiteView && !appState.cloudOnlineView
  if (appState.clientType !== 'MobileApp' || isOffsite) return tendrikPouchSvc.getThisLocalPouchDB('maindb')
  return tendrikPouchSvc.getThisDBForReports('maindb')
}

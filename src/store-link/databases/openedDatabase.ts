import type { Services } from '../../core/services'
import type { Database } from '../../platform/localDatabases'

/** Throws while no shop's database is open. */
export function openedDatabase(database: Database | undefined): Database {
  if (!database) throw new Error("The shop's database is not open")
  return database
}

/** The shop's documents as this device has them. */
export const openedMaindb = ({ tendrikPouchSvc }: Pick<Services, 'tendrikPouchSvc'>): Database =>
  openedDatabase(tendrikPouchSvc.getThisLocalPouchDB('maindb'))

/**
 * The documents that the store server keeps, as they stand in its databases.
 * Every business document has the id `<type>_<number>`; `deleted: '1'` marks one as removed.
 */

/** The databases that every device copies. */
export const REPLICATED_NAMES = ['maindb', 'coredb', 'licencedb', '_users'] as const
export type DatabaseName = (typeof REPLICATED_NAMES)[number]

export interface StoredDocument {
  _id: string
  _rev?: string
  /** '1' once removed; the document itself stays, since old sales still name it. */
  deleted?: string
}

/** Documents to start a store server with, listed by database. */
export type DocumentsByDatabase = Partial<Record<DatabaseName, StoredDocument[]>>

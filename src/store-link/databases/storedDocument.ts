/** The databases of a shop that the device keeps a replica of. */
export type DatabaseName = 'maindb' | 'coredb' | 'licencedb' | '_users'

/** Every business document has the id "<type>_<number>". */
export interface StoredDocument {
  _id: string
  _rev?: string
  /** "1" marks a document that the shop removed; old sales may still name it. */
  deleted?: string
}

/** Ids of one type. Numbers may be free text ("table_zebra"), so the range ends behind every letter. */
export function idsOfType(docType: string): { startkey: string; endkey: string } {
  return { startkey: `${docType}_`, endkey: `${docType}_\uffff` }
}

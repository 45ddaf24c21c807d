declare module 'express-pouchdb' {
  import type { Express } from 'express'

  interface ServedPouch {
    /** Called with `new`, for one of the names of `allDbs`. */
    (name: string): PouchDB.Database | undefined
    allDbs(): Promise<string[]>
  }

  interface CouchRoutes extends Express {
    setPouchDB(Pouch: ServedPouch): Promise<void>
  }

  interface Options {
    mode?: 'custom' | 'minimumForPouchDB' | 'fullCouchDB'
    overrideMode?: { include?: string[]; exclude?: string[] }
  }

  export default function couchRoutes(options?: Options): CouchRoutes
}

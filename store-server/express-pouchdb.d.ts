declare module 'express-pouchdb' {
  import type { RequestHandler } from 'express'

  interface ServedPouch {
    /** Called with `new`, for one of the names of `allDbs`. */
    (name: string): PouchDB.Database | undefined
    allDbs(): Promise<string[]>
  }

  interface Options {
    mode?: 'custom' | 'minimumForPouchDB' | 'fullCouchDB'
    overrideMode?: { include?: string[]; exclude?: string[] }
  }

  export default function couchRoutes(Pouch: ServedPouch, options?: Options): RequestHandler
}

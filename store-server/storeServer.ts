import type PouchDB from 'pouchdb-core'
import type { DatabaseName, DocumentsByDatabase } from './documents'

export interface StoreServerOptions {
  /** 0 or absent: a free one. */
  port?: number
  couchPort?: number
  /** Where the data stays between starts; absent: everything in memory. */
  folder?: string
  appType?: 'retail'
  serverId?: string
  brand?: string
  locationName?: string
  /** What an empty folder is filled with: a demonstration shop, the bare minimum, or this and the bare minimum. */
  data?: 'demo' | 'empty' | DocumentsByDatabase
}

export interface StoreServer {
  url: string
  port: number
  couchPort: number
  databases: Record<DatabaseName, PouchDB.Database>
  /** Sends a Socket.IO message to every connected client. */
  push(message: string, payload: unknown): void
  close(): Promise<void>
}

export async function startStoreServer(_options: StoreServerOptions = {}): Promise<StoreServer> {
  throw new Error('The store server is being written')
}

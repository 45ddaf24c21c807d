/** The device's own documents: what outlives every shop. */
import type { Services } from '../../../core/services'

interface ClientsDocument {
  _id: string
  _rev?: string
}

export interface ClientsDatabase {
  /** Nothing when there is no such document. */
  get<Doc extends object>(id: string): Promise<(Doc & ClientsDocument) | undefined>
  /** Stores what `change` makes of the document, which is empty when there was none. */
  update<Doc extends object>(id: string, change: (document: Partial<Doc>) => Doc): Promise<void>
}

export function clientsDatabase({ appLifetime, localDatabases }: Services): ClientsDatabase {
  const database = localDatabases.open('tendrikClientsLocalDb')
  appLifetime.onStop(() => database.close())

  const clients: ClientsDatabase = {
    async get<Doc extends object>(id: string) {
      try {
        return await database.get<Doc>(id)
      } catch (error) {
        if (isStatus(error, 404)) return undefined
        throw error
      }
    },
    async update<Doc extends object>(id: string, change: (document: Partial<Doc>) => Doc) {
      const { _id, _rev, ...document } = (await clients.get<Partial<Doc>>(id)) ?? { _id: id, _rev: undefined }
      // Screens hand over reactive objects, which no database takes.
      const changed = JSON.parse(JSON.stringify(change(document as Partial<Doc>))) as Doc
      try {
        await database.put({ ...changed, _id, _rev })
      } catch (error) {
        // Another window of the client was faster.
        if (!isStatus(error, 409)) throw error
        await clients.update(id, change)
      }
    }
  }
  return clients
}

const isStatus = (error: unknown, status: number) => (error as { status?: number }).status === status

/** The server address typed by hand last, and that of its CouchDB where it has one of its own. */
import type { Services } from '../../../core/services'
import type { TendrikServerConfig } from '../../serverRecords'
import type { ClientsDatabase } from './clientsDatabase'
import type { CloudIp, TendrikPouchSvc } from './tendrikPouchSvc'

const DOCUMENT = 'cloudip'

export interface TypedAddress extends Pick<TendrikPouchSvc, 'saveCloudIp' | 'getCloudIp'> {
  /** Base URL of the typed CouchDB, for the server that it was typed for and no other. */
  couchUrlOf: (shop: TendrikServerConfig) => Promise<string | undefined>
}

export function typedAddress({ loggerSvc }: Services, clients: ClientsDatabase): TypedAddress {
  async function getCloudIp(): Promise<CloudIp> {
    try {
      const { ip, couchIp } = (await clients.get<CloudIp>(DOCUMENT)) ?? {}
      return { ip, couchIp }
    } catch (error) {
      // Without it the server is reached where it says itself.
      loggerSvc.error(error)
      return {}
    }
  }

  return {
    getCloudIp,
    saveCloudIp: (ip, couchIp) => clients.update<CloudIp>(DOCUMENT, () => ({ ip, couchIp })),
    async couchUrlOf({ serverIp, port }) {
      const { ip, couchIp } = await getCloudIp()
      return couchIp && ip === `${serverIp}:${port}` ? `http://${couchIp}` : undefined
    }
  }
}

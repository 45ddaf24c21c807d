/**
 * Finds the shop's store servers and takes the choice of one. The functions of the server
 * screens (tendrikServersCommonFunctions) are the kit in ../screens.
 */
import type { Services } from '../../app/services'
import type { FoundServer, ServerChoice } from '../serverRecords'

export interface TendrikServerSvc {
  /** Every server seen on the network in this run, by server id. */
  readonly tendrikLocalServerList4MAPP: Record<string, FoundServer>
  /** The servers that the terminal server knows. */
  readonly tendrikServerList: readonly FoundServer[]
  /** Completes the last choice with this one and announces it, when this kind of client can reach it. */
  tendrikServerInit(choice: ServerChoice): void
  /** Whether a store server of our brand answers at "address" or "address:port". Never rejects. */
  verifyBrand4ManualIP(address: string): Promise<boolean>
}

export function tendrikServerSvc(_services: Services): TendrikServerSvc {
  throw new Error('tendrikServerSvc is being written')
}

/** Asks who answers at an address. Store servers tell anybody, without a login. */
import type { Services } from '../../core/services'
import type { PingAnswer } from '../serverRecords'

const TIMEOUT_MS = 10_000

export async function identityPing({ httpClient }: Services, serverUrl: string): Promise<PingAnswer> {
  const address = `${serverUrl}/licence/pingtestApi`
  const { data } = await httpClient.get<PingAnswer | ''>(address, { params: { time: Date.now() }, timeout: TIMEOUT_MS })
  return data || {}
}

export function isOurBrand({ APPCONFIG }: Services, { brand }: PingAnswer): boolean {
  return brand?.toLowerCase() === APPCONFIG.brand.toLowerCase()
}

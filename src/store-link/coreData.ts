/** What a link asks its server first: where each REST call is, where the databases are, what the forms hold. */
import type { AppType } from '../core/buildConfig'
import type { Services } from '../core/services'
import type { CoreData, RestAddresses, RestApis, TendrikElements, TendrikServerDetails } from './serverRecords'

/** Servers write this in front of each address, whatever their own is. */
const ADDRESS_AS_SENT = 'http://localhost:3000'
const TIMEOUT_MS = 30_000

export async function readCoreData(
  { httpClient }: Services,
  { appName, serverIp, port, tendrikServerUrl }: TendrikServerDetails,
  signal: AbortSignal
): Promise<Required<CoreData>> {
  async function read<Answer>(name: string): Promise<Answer> {
    const { data } = await httpClient.get<Answer>(`${tendrikServerUrl}/core/${name}`, {
      params: { appName },
      signal,
      timeout: TIMEOUT_MS
    })
    return data
  }

  const restApis = await read<RestApis>('tendrikRestApis')
  const addresses = restApis[appName as AppType]
  if (!addresses) throw new Error(`${tendrikServerUrl} does not serve "${appName}"`)
  const elementsData = await read<TendrikElements>('tendrikElements')

  pointTo(tendrikServerUrl, addresses)
  Object.assign(restApis.serverConfig, { appName, serverIp, port, tendrikServerUrl })
  return { restApis, elementsData }
}

function pointTo(serverUrl: string, addresses: RestAddresses): void {
  for (const calls of Object.values(addresses)) {
    for (const [call, address] of Object.entries(calls)) calls[call] = address.replace(ADDRESS_AS_SENT, serverUrl)
  }
}

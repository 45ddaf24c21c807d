/**
 * The shops of the server screen, in the order that the eye needs: those that answer, then
 * those that the cloud relay or the device alone can show.
 */
import type { AppState } from '../../app/appState'
import { ACCESS_TYPE, type AccessType, type FoundServer, type RememberedServer, type TendrikServerConfig } from '../serverRecords'
import { locationOf } from './chosenServer'

interface Card {
  id: string
  title: string
  /** When somebody last signed in there from this device. */
  lastConnected: string
}

export type ServerCard = Card &
  ({ state: 'live'; server: TendrikServerConfig | FoundServer } | { state: 'online' | 'offline'; entry: RememberedServer })

export function serverCards({ recentlyConnectedServerInfos, tendrikQuorvServers4MAPP, tendrikServerList }: AppState): ServerCard[] {
  const remembered = Object.entries(recentlyConnectedServerInfos ?? {})
  const found = [...Object.values(tendrikQuorvServers4MAPP ?? {}), ...(tendrikServerList ?? [])]
  const inState = (type: AccessType) => remembered.filter(([, { serverInfo }]) => serverInfo.connectionType === type)

  return [
    ...inState(ACCESS_TYPE.ONSITE).map(([id, entry]) => ({ ...rememberedCard(id, entry), state: 'live' as const, server: entry.serverInfo })),
    ...found.map(server => ({ ...foundCard(server), state: 'live' as const, server })),
    ...inState(ACCESS_TYPE.ONLINE).map(([id, entry]) => ({ ...rememberedCard(id, entry), state: 'online' as const, entry })),
    ...inState(ACCESS_TYPE.OFFSITE).map(([id, entry]) => ({ ...rememberedCard(id, entry), state: 'offline' as const, entry }))
  ]
}

function rememberedCard(id: string, { serverInfo, lastConnectedTime }: RememberedServer): Card {
  return { id, title: locationOf(serverInfo) ?? serverInfo.serverIp, lastConnected: lastConnectedTime }
}

function foundCard({ serverId, locationName, name }: FoundServer): Card {
  return { id: serverId, title: locationName || name, lastConnected: 'Quorv Server' }
}

/**
 * The shops of the server screen, in the order that the eye needs: those that answer, then
 * those that the cloud relay or this device alone can show.
 */
import type { AppState } from '../../core/appState'
import { ACCESS_TYPE, type RememberedServer } from '../serverRecords'
import type { StoreLink } from '../storeLink'
import { shopNameOf, type ShopChoice } from './shopChoice'

interface Card {
  id: string
  title: string
  /** When somebody last signed in there from this device. */
  lastConnected: string
}

interface LiveCard extends Card {
  state: 'live'
  server: ShopChoice & { tendrikServerUrl: string }
}

interface ViewCard extends Card {
  state: 'online' | 'offline'
  entry: RememberedServer
}

export type ServerCard = LiveCard | ViewCard

export function serverCards(app: AppState, storeLink: StoreLink): ServerCard[] {
  const remembered = Object.entries(app.recentlyConnectedServerInfos ?? {}).map(rememberedCard)
  const seen = [...Object.values(app.tendrikQuorvServers4MAPP ?? {}), ...(app.tendrikServerList ?? [])]
  const found = seen.filter(({ serverId }) => !remembered.some(({ id }) => id === serverId))
  const listed = [
    ...remembered.filter(card => card.state === 'live'),
    ...found.map(server => liveCard(server.serverId, server.locationName || server.name, server)),
    ...remembered.filter(card => card.state === 'online'),
    ...remembered.filter(card => card.state === 'offline')
  ]
  const linked = app.serverLinkStep && linkedCard(storeLink)
  return linked && !listed.some(card => isSameShop(card, linked)) ? [linked, ...listed] : listed
}

function rememberedCard([id, entry]: [string, RememberedServer]): ServerCard {
  const { serverInfo, lastConnectedTime: lastConnected } = entry
  const card = { id, title: shopNameOf(serverInfo) || serverInfo.serverIp, lastConnected }
  switch (serverInfo.connectionType) {
    case ACCESS_TYPE.OFFSITE:
      return { ...card, state: 'offline', entry }
    case ACCESS_TYPE.ONLINE:
      return { ...card, state: 'online', entry }
    default:
      return { ...card, state: 'live', server: serverInfo }
  }
}

function liveCard(id: string, title: string, server: LiveCard['server']): LiveCard {
  return { id, title, lastConnected: 'Quorv Server', state: 'live', server }
}

/** The server of a typed address or of this page: the user must find back to it, and no search lists it. */
function linkedCard({ server, coreData }: StoreLink): LiveCard | undefined {
  if (!server) return undefined
  const shop = coreData?.restApis.serverConfig
  const title = (shop && shopNameOf(shop)) || `${server.serverIp}:${server.port}`
  return liveCard(shop?.serverSerilaNumber ?? server.tendrikServerUrl, title, { ...server, ...shop })
}

function isSameShop(card: ServerCard, { id, server }: LiveCard): boolean {
  const listed = card.state === 'live' ? card.server : card.entry.serverInfo
  return card.id === id || listed.tendrikServerUrl === server.tendrikServerUrl
}

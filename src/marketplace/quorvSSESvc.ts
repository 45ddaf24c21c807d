/** What the marketplace reports, as the list of notifications under the bell. */
import type { Services } from '../core/services'

export interface MarketplaceEvent {
  type: string
  data?: unknown
  id?: string
  message?: string
}

declare module '../core/appState' {
  interface AppState {
    /** Newest first. */
    SSENotifications?: MarketplaceEvent[]
  }
}

export interface QuorvSSESvc {
  sseRecieved(event: MarketplaceEvent): void
}

export function quorvSSESvc({ appState }: Services): QuorvSSESvc {
  appState.SSENotifications = []
  return {
    sseRecieved(event) {
      if (event.type === 'welcome') return
      const longest = appState.mergedConfigurationsData?.customerApp?.sseMaxCount
      appState.SSENotifications = [event, ...(appState.SSENotifications ?? [])].slice(0, longest)
    }
  }
}

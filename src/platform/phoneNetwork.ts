/** The phone's local network. A browser page learns neither its own address nor what zeroconf announces. */
import { Capacitor } from '@capacitor/core'
import type { ZeroConfWatchResult } from 'capacitor-zeroconf'

/** One sighting or disappearance of a service on the local network. */
export interface ZeroconfEvent {
  action: 'added' | 'removed'
  service: {
    name: string
    port: number
    ipv4Addresses: string[]
    txtRecord?: { serverIp?: string; appType?: string; locationName?: string; serverId?: string }
  }
}

type Listener = (event: ZeroconfEvent) => void

export async function ownIpAddress(): Promise<string | undefined> {
  // During development the store server is on the same machine.
  if (!Capacitor.isNativePlatform()) return import.meta.env?.MODE === 'development' ? '127.0.0.1' : undefined
  const { CapacitorWifi } = await import('@capgo/capacitor-wifi')
  // It refuses while the phone is in no wireless network.
  const answer = await CapacitorWifi.getIpAddress().catch(() => undefined)
  return answer?.ipAddress
}

export function browseZeroconf(type: string, domain: string, listener: Listener): () => void {
  if (!Capacitor.isNativePlatform()) return () => {}
  const plugin = import('capacitor-zeroconf')
  void plugin.then(({ ZeroConf }) => ZeroConf.watch({ type, domain }, wholeSightings(listener)))
  return () => void plugin.then(({ ZeroConf }) => ZeroConf.unwatch({ type, domain }))
}

/** The plugin knows a service's addresses and texts only when it has "resolved" it, and calls back once with nothing. */
function wholeSightings(listener: Listener): (result?: Partial<ZeroConfWatchResult> | null) => void {
  const resolved = new Map<string, ZeroconfEvent['service']>()
  return result => {
    if (!result?.service) return
    const { action, service } = result
    if (action === 'resolved') {
      resolved.set(service.name, service)
      listener({ action: 'added', service })
    } else if (action === 'removed') {
      listener({ action, service: resolved.get(service.name) ?? service })
      resolved.delete(service.name)
    }
  }
}

/** A phone's search for store servers: it asks every address, and hears those that announce themselves. */
import type { Services } from '../../core/services'
import type { FoundServers } from './foundServers'
import { goingLive } from './goingLive'
import { sweepNetworks } from './networkSweep'
import { watchZeroconf } from './zeroconf'

export function networkSearch(services: Services, found: FoundServers): () => Promise<void> {
  const { appLifetime } = services
  const offerToGoLive = goingLive(services)
  let stopWatching = () => {}
  appLifetime.onStop(() => stopWatching())

  return async () => {
    stopWatching()
    stopWatching = watchZeroconf(services, {
      found(server) {
        found.add(server)
        offerToGoLive(server)
      },
      gone: name => found.removeNamed(name)
    })
    await sweepNetworks(services, server => found.addNew(server))
  }
}

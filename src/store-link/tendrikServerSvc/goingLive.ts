/** The server of the open off-site or online view is back on the network: the user may go on with the server itself. */
import type { Services } from '../../core/services'
import type { FoundServer, RememberedServer } from '../serverRecords'

/** To be called with each server that is sighted. Asks once a view. */
export function goingLive(services: Services): (server: FoundServer) => void {
  const { appEvents, appState, configDataSvc, popups } = services
  let askedFor: RememberedServer | undefined

  async function ask(server: FoundServer): Promise<void> {
    const view = configDataSvc.getOffSiteServerDetails()
    if (view === askedFor) return
    askedFor = view

    const answer = await popups.show({
      title: "Now You're Connected",
      text: 'Going Live',
      buttons: [{ text: 'Cancel' }, { text: 'OK', isPositive: true }]
    })
    if (answer !== 'OK' || configDataSvc.getOffSiteServerDetails() !== view) return
    configDataSvc.bringOffsiteApp2Live()
    appState.appType = server.appName
    appEvents.emit('onTendrikServerSelect', server)
  }

  return server => {
    const { serverId, appName } = server
    if (configDataSvc.isNotOnSiteAccess() && configDataSvc.isThisCurrentOffSiteServer(serverId, appName))
      void ask(server)
  }
}

/**
 * Each database of a server carries a marker of its own. Replicas with another marker hold
 * documents that the server no longer knows: they are deleted and copied anew.
 */
import type { Services } from '../../../core/services'
import { call, restClient } from '../../../common/restClient'
import type { Database } from '../../../platform/localDatabases'
import { idsOfType } from '../storedDocument'
import type { ReplicaSet } from './replicaSet'
import type { TendrikPouchSvc } from './tendrikPouchSvc'

const calls = { getMarkerDoc: call<void, { id?: string }>('GET', 'login/getMarkerDoc') }

type MarkerCheck = Pick<TendrikPouchSvc, 'compareLocalPouchWithCouchDB' | 'clearLocalPouchDBStorage'>

export function markerCheck(services: Services, replicas: ReplicaSet): MarkerCheck {
  const { appEvents, configDataSvc, loadingOverlay, loggerSvc, navHandler, popups } = services
  const server = restClient(services, calls)

  // The lowest marker id of the device stands for the whole replica, since allDocs sorts by id and
  // the limit is 1. A replica without a marker, such as one whose first copy is still on its way,
  // counts as matching, and the server is not asked. A failed request rejects, which the caller
  // takes as a reason to leave the data alone.
  async function isOfAnotherDatabase(local: Database): Promise<boolean> {
    const { rows } = await local.allDocs({ ...idsOfType('marker'), limit: 1 })
    if (rows.length === 0) return false
    const { id } = await server.getMarkerDoc()
    return id !== rows[0].id
  }

  // Throws a plain string, which the popup of clearLocalStorage shows as it is.
  async function clearLocalPouchDBStorage(): Promise<'done'> {
    try {
      await replicas.clear()
      return 'done'
    } catch (error) {
      throw `Could not delete PouchDbs:${String(error)}`
    }
  }

  async function clearLocalStorage(): Promise<void> {
    // The logout and the question about a restart follow only after a successful deletion. The
    // question is not awaited, so the overlay goes away in the finally block while the popup is
    // still open.
    const uncover = loadingOverlay.cover('Clearing local storage ...')
    try {
      await clearLocalPouchDBStorage()
      appEvents.emit('appLogOut')
      void askForRestart()
    } catch (error) {
      void popups.show({ title: 'Error', text: String(error), buttons: [{ text: 'Close' }] })
    } finally {
      uncover()
    }
  }

  async function askForRestart(): Promise<void> {
    const buttons = [{ text: 'Cancel' }, { text: 'Ok', isPositive: true }]
    const answer = await popups.show({ title: 'Message', text: 'Please Restart The Application NOW!!!', buttons })
    // After "Cancel" the user stays on the current view, though the replicas have already been
    // replaced.
    if (answer === 'Ok') navHandler.setRootAndGo('app.permitted_modules')
  }

  return {
    clearLocalPouchDBStorage,
    async compareLocalPouchWithCouchDB(local) {
      // Without on-site access the replica is left as it is, and no marker is asked for.
      if (configDataSvc.isNotOnSiteAccess()) return
      try {
        if (!(await isOfAnotherDatabase(local))) return
      } catch (error) {
        // Nothing is deleted on a doubt.
        loggerSvc.error('Error in fetching marker document')
        loggerSvc.error(error)
        return
      }
      await clearLocalStorage()
    }
  }
}

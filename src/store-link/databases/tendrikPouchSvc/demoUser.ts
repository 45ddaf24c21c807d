/** The account that the cloud demonstration signs in with. */
import type { Services } from '../../../core/services'
import type { ReplicaSet } from './replicaSet'
import type { TendrikPouchSvc } from './tendrikPouchSvc'

interface DemoUser {
  APP_TYPE: string
  username: string
}

export function demoUser(services: Services, replicas: ReplicaSet): Pick<TendrikPouchSvc, 'getDemoLoginUserCreds'> {
  const { APPCONFIG, appEvents, configDataSvc, loggerSvc } = services

  async function userName(): Promise<string> {
    // The admin account counts only when its APP_TYPE equals the name of the running app.
    // Otherwise the account with the app name behind it is read, for "retail" the id
    // "org.couchdb.user:admin_retail". With no remote users database, or when a read fails, the
    // name is "admin".
    const users = replicas.get('_users')?.remotePouchDB
    const appType = configDataSvc.getAppName()
    try {
      const admin = await users?.get<DemoUser>('org.couchdb.user:admin')
      const user = admin?.APP_TYPE === appType ? admin : await users?.get<DemoUser>(`org.couchdb.user:admin_${appType}`)
      return user?.username ?? 'admin'
    } catch (error) {
      loggerSvc.error(error)
      return 'admin'
    }
  }

  return {
    getDemoLoginUserCreds(callback) {
      const answer = async () => callback({ userName: await userName(), password: APPCONFIG.demoLogin?.password ?? '' })
      if (replicas.isOpen) return void answer()
      // Before the replicas are open there is no users database to ask. The listener takes itself
      // off first, so the callback does not run again for a shop opened later.
      appEvents.on('pouchSvcInitDone', function once() {
        appEvents.off('pouchSvcInitDone', once)
        void answer()
      })
    }
  }
}

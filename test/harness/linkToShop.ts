/** The road from "My Shops" to a working session, for tests of what comes after it. */
import type { Services } from '../../src/core/services'
import { ADMIN_NAME } from '../../store-server/people/employees'
import { FIRST_ADMIN_PASSWORD } from '../../store-server/seeding/baseDocuments'
import type { StoreServer } from '../../store-server/storeServer'

/** Chooses the server; resolves when the shop's databases are open on the device. */
export async function linkToShop(services: Services, { port, url }: StoreServer): Promise<void> {
  void [services.storeLink, services.tendrikPouchSvc]
  const areOpen = new Promise<void>(resolve => services.appEvents.on('pouchSvcInitDone', () => resolve()))
  services.appEvents.emit('tendrikServerInitDone', {
    appName: services.APPCONFIG.appName,
    serverIp: '127.0.0.1',
    port,
    tendrikServerUrl: url
  })
  await areOpen
}

/** Signs in as the administrator and starts the change feeds. */
export async function logIn(services: Services): Promise<void> {
  await services.loginServerApis.loginApi({ name: ADMIN_NAME, username: ADMIN_NAME, password: FIRST_ADMIN_PASSWORD })
  services.pouchPreChangesHelper.loadData()
}

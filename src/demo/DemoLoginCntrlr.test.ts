/*
 * Drives the choice of a shop kind against a running store server: the controller puts its handler
 * on a bare screen object, the test calls it, and the app state and the current screen show the
 * result.
 */
import { expect, it, onTestFinished } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'
import { startStoreServer } from '../../store-server/storeServer'
import { startServices } from '../app/start'
import { DemoLoginCntrlr, type DemoLoginScreen } from './DemoLoginCntrlr'

it('a picked kind of shop leads to its login with the demonstration’s account, also at the second visit', async () => {
  const server = await startStoreServer()
  const services = createTestServices()
  onTestFinished(async () => {
    await services.appLifetime.stop()
    await server.close()
  })
  const { APPCONFIG, appState, navHandler } = services
  const demoLogin = { userName: 'guest', password: 'welcome' }
  // The server's port is known only once it runs, so the configuration is filled in here, before
  // the services start.
  Object.assign(APPCONFIG, { appName: 'combo', server: '127.0.0.1', PORT: { retail: server.port }, demoLogin })
  startServices(services)

  const screen = {} as DemoLoginScreen
  DemoLoginCntrlr(screen, services)
  screen.applicationType('retail')
  await expect.poll(() => navHandler.getCurrentState()).toBe('app.login')
  expect(appState).toMatchObject({ appType: 'retail', setType: 'retail', isDemoApp: true, demoUser: demoLogin })

  navHandler.setRootAndGo('app.chooseapptype')
  DemoLoginCntrlr(screen, services)
  screen.applicationType('retail')
  // Read at once, without polling: at the second visit the login must be on show as soon as the
  // handler returns.
  expect(navHandler.getCurrentState()).toBe('app.login')
})

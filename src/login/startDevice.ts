/** Once the phone is ready: who this device is, for the store server and for the login. */
import type { Services } from '../core/services'

export async function startDevice(services: Services): Promise<void> {
  const { APPCONFIG, appEvents, appState, loggerSvc, phoneDevice } = services
  await phoneDevice.whenReady()
  const { cloudDemoHost, server } = APPCONFIG
  appState.clientType = cloudDemoHost && server.includes(cloudDemoHost) ? 'Cloud' : 'MobileApp'
  if (appState.clientType === 'Cloud') appState.TendrikSvc_ip = server
  try {
    APPCONFIG.clientId = appState.mobileClientId = await phoneDevice.id()
  } catch (error) {
    loggerSvc.error(error)
  }
  appEvents.emit('deviceready')
}

/** Demonstration builds serve several kinds of shop: the user picks one before the login. */
import type { AppType } from '../core/buildConfig'
import type { Services } from '../core/services'

export interface DemoLoginScreen {
  applicationType(appName: AppType): void
}

export function DemoLoginCntrlr(screen: DemoLoginScreen, services: Services): void {
  const { appEvents, appState } = services
  // Signs the demonstration's user in once the picked shop is ready.
  void services.serverScreenSvc
  appState.OrderItems = []

  screen.applicationType = appName => {
    appState.setType = appState.appType = appName
    appEvents.emit('DemoLoginCntrlr_onAppSelect', appName)
  }
}

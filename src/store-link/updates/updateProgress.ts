/** What the user sees while a server updates itself, and when it is done. */
import type { Services } from '../../core/services'

export interface UpdateProgress {
  started(): void
  /** The update is over: the new program is there once the client has been restarted. */
  prepareRestart(): Promise<void>
  /** A server that answers again is no longer busy, also when its update failed. */
  serverIsBack(): void
}

const RESTART_TEXT = 'Update is Succesful Please Retsart The Application !!!'

export function updateProgress(services: Services): UpdateProgress {
  const { appState, configDataSvc, desktopShell, loadingOverlay, popups } = services
  let uncover = () => {}

  return {
    started() {
      uncover()
      uncover = loadingOverlay.cover('Update Started...')
    },
    async prepareRestart() {
      uncover()
      appState.isUpdateAvailable = true
      await popups.show({
        title: 'Message',
        text: RESTART_TEXT,
        buttons: [{ text: 'Cancel' }, { text: 'OK', isPositive: true }]
      })
      if (configDataSvc.isAppRunOnNW()) desktopShell.quit()
    },
    serverIsBack: () => uncover()
  }
}

/**
 * Lets a screen hand the header's back button and the device's back button to the
 * navigation stack for the time of its visit.
 */
import type { Services } from '../../app/services'

export interface GoBack {
  backButtonHandle(): void
}

export function GOBACK(services: Services): GoBack {
  const { navHandler, phoneDevice, screenRouter, shell } = services
  const keptSoftBack = shell.softBack
  let stopListening = () => {}

  function release(): void {
    shell.softBack = keptSoftBack
    stopListening()
    stopListening = () => {}
  }

  // Runs before the next screen is set up, which may therefore install its own handling.
  screenRouter.onChange(release)

  return {
    backButtonHandle() {
      release()
      shell.softBack = () => navHandler.pop()
      stopListening = phoneDevice.onBackButton(() => navHandler.pop())
    }
  }
}

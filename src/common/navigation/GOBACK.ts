/**
 * Lets a screen hand the header's back button and the device's back button to the
 * navigation stack for the time of its visit, and lets what stands over a screen close first.
 */
import type { Services } from '../../app/services'

export interface GoBack {
  backButtonHandle(): void
  /** Back closes this (a window, a detail over its list) until the function given is called. */
  closeFirst(close: () => void): () => void
}

export function GOBACK(services: Services): GoBack {
  const { navHandler, phoneDevice, screenRouter, shell } = services
  const keptSoftBack = shell.softBack
  let stopListening = () => {}
  let closers: (() => void)[] = []
  let beneath = keptSoftBack

  function release(): void {
    closers = []
    shell.softBack = keptSoftBack
    stopListening()
    stopListening = () => {}
  }

  function lead(goBack: () => void): void {
    stopListening()
    shell.softBack = goBack
    stopListening = phoneDevice.onBackButton(goBack)
  }

  // Runs before the next screen is set up, which may therefore install its own handling.
  screenRouter.onChange(release)

  return {
    backButtonHandle() {
      release()
      lead(() => navHandler.pop())
    },
    closeFirst(close) {
      if (closers.length === 0) beneath = shell.softBack
      closers.push(close)
      lead(() => closers.at(-1)?.())
      return () => {
        const position = closers.indexOf(close)
        if (position < 0) return
        closers.splice(position, 1)
        if (closers.length === 0) lead(beneath)
      }
    }
  }
}

/**
 * Lets a screen hand the header's back button and the device's back button to the
 * navigation stack for the time of its visit, and lets what stands over a screen close first.
 */
import type { Services } from '../../core/services'

export interface GoBack {
  /** What the header's and the browser's back button do at this moment. */
  softBack(): void
  /** Back does `goBack` until the screen is left; without one it goes down the stack. */
  backButtonHandle(goBack?: () => void): void
  /** Back closes this (a window, a detail over its list) until the function given is called. */
  closeFirst(close: () => void): () => void
}

export function GOBACK(services: Services): GoBack {
  const { navHandler, phoneDevice, screenRouter } = services
  const pop = () => navHandler.pop()
  let softBack = pop
  let stopListening = () => {}
  let closers: (() => void)[] = []
  let beneath = pop

  function release(): void {
    closers = []
    softBack = pop
    stopListening()
    stopListening = () => {}
  }

  function lead(goBack: () => void): void {
    stopListening()
    softBack = goBack
    stopListening = phoneDevice.onBackButton(goBack)
  }

  // Runs before the next screen is set up, which may therefore install its own handling.
  screenRouter.onChange(release)

  return {
    softBack: () => softBack(),
    backButtonHandle(goBack = pop) {
      release()
      lead(goBack)
    },
    closeFirst(close) {
      if (closers.length === 0) beneath = softBack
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

/** A page that stays open while the shop gets a new version goes on with the old program: the frame says so. */
import type { Services } from '../core/services'

declare module '../core/appState' {
  interface AppState {
    isPageOutdated?: boolean
  }
}

export async function checkPageAge({ appState, httpClient, loggerSvc }: Services): Promise<void> {
  // Its name changes with its content.
  const program = globalThis.document?.querySelector('script[type=module]')?.getAttribute('src')
  if (!program) return
  try {
    const { data } = await httpClient.get<string>(location.pathname, { isQuiet: true })
    appState.isPageOutdated = !data.includes(program)
  } catch (error) {
    loggerSvc.warn(`The page can't be compared with the server's: ${String(error)}`)
  }
}

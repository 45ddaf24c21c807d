/**
 * What this device remembers of the user's cart in progress. After a reload or a restart of the store server, the next
 * login learns from it what would otherwise be lost unsaid.
 */
import { effectScope, watch } from 'vue'
import type { Services } from '../core/services'

export interface CartMark<Content> {
  /** Remembers what this gives, and forgets it when it gives nothing, for the life of the application. */
  follow(content: () => Content | undefined): void
  read(): Promise<Content | undefined>
  remove(): Promise<void>
}

export function cartMark<Content extends object>(services: Services, name: string): CartMark<Content> {
  const { APPCONFIG, appLifetime, appState, deviceStorage, loggerSvc } = services
  const key = () => `${name}_${APPCONFIG.serverSerialNumber}_${appState.loggedInEmployeeId}`
  const remove = () => deviceStorage.remove(key())

  return {
    remove,
    async read() {
      const text = await deviceStorage.get(key())
      return text ? (JSON.parse(text) as Content) : undefined
    },
    follow(content) {
      // In a scope of its own: else the watch would end with the screen that first asks for a cart.
      const scope = effectScope(true)
      const textOf = () => JSON.stringify(content() ?? '')
      const keep = (text: string) => {
        // A logout empties what is shown, and not the cart.
        if (!appState.isLoggedIn) return
        const kept = text === '""' ? remove() : deviceStorage.set(key(), text)
        kept.catch(error => loggerSvc.error(`${name}: ${String(error)}`))
      }
      scope.run(() => watch(textOf, keep))
      appLifetime.onStop(() => scope.stop())
    }
  }
}

/**
 * Secrets under a key, encrypted at rest by the phone. A browser has no such store, and a
 * secret never goes into plain web storage instead.
 */
import { Capacitor } from '@capacitor/core'
import type { Services } from '../core/services'

export interface SecureStorage {
  readonly isAvailable: boolean
  get(key: string): Promise<string | undefined>
  set(key: string, value: string): Promise<void>
}

const absent: SecureStorage = { isAvailable: false, get: async () => undefined, set: async () => {} }

/** Never in a browser: the plugin's version for it is plain storage. */
const plugin = () => import('@aparajita/capacitor-secure-storage')

const ofPhone: SecureStorage = {
  isAvailable: true,
  get: async key => (await (await plugin()).SecureStorage.getItem(key)) ?? undefined,
  set: async (key, value) => (await plugin()).SecureStorage.setItem(key, value)
}

export function secureStorage(_services: Services): SecureStorage {
  return Capacitor.isNativePlatform() ? ofPhone : absent
}

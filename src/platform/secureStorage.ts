/**
 * Secrets under a key, encrypted at rest by the phone. A browser has no such store, and a
 * secret never goes into plain web storage instead.
 */
import type { Services } from '../core/services'

export interface SecureStorage {
  readonly isAvailable: boolean
  get(key: string): Promise<string | undefined>
  set(key: string, value: string): Promise<void>
}

declare global {
  /** Put there by the phone's native part before the page loads. */
  var phoneSecureStorage: SecureStorage | undefined
}

const absent: SecureStorage = { isAvailable: false, get: async () => undefined, set: async () => {} }

export function secureStorage(_services: Services): SecureStorage {
  return globalThis.phoneSecureStorage ?? absent
}

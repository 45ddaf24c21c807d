/** Small values kept on the device under a key. Not for secrets. */
import { Preferences } from '@capacitor/preferences'
import type { Services } from '../core/services'

export interface DeviceStorage {
  get(key: string): Promise<string | undefined>
  set(key: string, value: string): Promise<void>
  remove(key: string): Promise<void>
  /** Bytes that the device still lets this application take; nothing where it doesn't tell. */
  freeSpace(): Promise<number | undefined>
}

export function deviceStorage(_services: Services): DeviceStorage {
  return {
    get: async key => (await Preferences.get({ key })).value ?? undefined,
    set: (key, value) => Preferences.set({ key, value }),
    remove: key => Preferences.remove({ key }),
    async freeSpace() {
      // Browsers tell only pages with a safe connection.
      const { quota, usage = 0 } = (await globalThis.navigator?.storage?.estimate()) ?? {}
      return quota && quota - usage
    }
  }
}

/** Name and password by shop, only where the platform keeps them encrypted. */
import type { Services } from '../core/services'

export interface RememberedLogin {
  name: string
  pwd: string
}

export interface RememberedLogins {
  /** False where nothing would be kept, so that nobody is asked in vain. */
  readonly isAvailable: boolean
  recall(): Promise<RememberedLogin | undefined>
  remember(login: RememberedLogin): Promise<void>
}

export function rememberedLogins(services: Services): RememberedLogins {
  const { appState, loggerSvc, secureStorage } = services
  const { isAvailable } = secureStorage

  /** A login also works without a remembered password, so a failure is only logged. */
  async function attempt<Result>(work: (shop: string) => Promise<Result>): Promise<Result | undefined> {
    if (!isAvailable || !appState.serverLocation) return undefined
    try {
      return await work(appState.serverLocation)
    } catch (error) {
      loggerSvc.warn(`The remembered login can't be reached: ${String(error)}`)
      return undefined
    }
  }

  return {
    isAvailable,
    recall: () =>
      attempt(async shop => {
        const record = await secureStorage.get(shop)
        return record ? (JSON.parse(record) as RememberedLogin) : undefined
      }),
    remember: async login => void (await attempt(shop => secureStorage.set(shop, JSON.stringify(login))))
  }
}

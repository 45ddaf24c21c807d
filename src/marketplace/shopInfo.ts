/** What the marketplace is told about the shop. */
import type { Services } from '../core/services'
import type { OwnersInfo } from '../settings/sections/shopSettings'

export interface ShopInfo extends Omit<OwnersInfo, 'emailPassword'> {
  shopId?: string
  appType?: string
  shopName?: string
}

export function shopInfo({ appState }: Services, shopId?: string): ShopInfo {
  const owner = withoutMailboxPasswords(appState.mergedConfigurationsData?.ownersInfo)
  return { ...owner, shopId, appType: appState.setType, shopName: owner.company }
}

/** A copy. Each terminal may have a password of its own, however deep in the settings. */
export function withoutMailboxPasswords<Settings extends object>(settings?: Settings): Partial<Settings> {
  const text = JSON.stringify(settings ?? {}, (name, value: unknown) => (name === 'emailPassword' ? undefined : value))
  return JSON.parse(text) as Partial<Settings>
}

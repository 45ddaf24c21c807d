/** What the marketplace is told about the shop. */
import type { Services } from '../core/services'
import type { OwnersInfo } from '../settings/sections/shopSettings'
import { withoutMailboxPasswords } from '../settings/withoutMailboxPasswords'

export interface ShopInfo extends Omit<OwnersInfo, 'emailPassword'> {
  shopId?: string
  appType?: string
  shopName?: string
}

/**
 * The owner's fields are spread first, so `shopId`, `appType` and `shopName` win over fields of
 * the same name. `shopName` repeats the owner's `company` and is undefined when that is.
 */
export function shopInfo({ appState }: Services, shopId?: string): ShopInfo {
  const owner = withoutMailboxPasswords(appState.mergedConfigurationsData?.ownersInfo)
  return { ...owner, shopId, appType: appState.setType, shopName: owner.company }
}

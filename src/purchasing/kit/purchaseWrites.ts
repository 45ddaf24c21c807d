import { safeWrites, type SafeWrites } from '../../cart/safeWrites'
import type { Services } from '../../core/services'
import { shownPurchase, type PurchaseKit } from './purchaseKit'

/** Changing, paying and completing the purchase on a bad network. Only within a turn of `receivingDataSvc`. */
export const purchaseWrites = (screen: PurchaseKit, services: Services): SafeWrites<void> =>
  safeWrites(screen, services, {
    name: 'purchase',
    shown: () => shownPurchase(screen),
    read: () => screen.readCartAgain()
  })

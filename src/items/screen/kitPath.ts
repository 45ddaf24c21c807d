/** @unused Adding an item to a kit of items that another screen is putting together. */
import type { Services } from '../../core/services'
import { unlessRefused } from '../../cart/serverSale'
import { hasExpired } from '../../catalogue/hasExpired'
import type { ShortItem } from '../../catalogue/itemRecords'
import type { CommonValidationKit } from '../../common/screenKit'

export interface KitItem extends Pick<ShortItem, '_id' | 'id' | 'name' | 'ItemType' | 'quantity'> {
  unit_price?: number | string
  expiry_date?: string
  OtgItem?: boolean
}

export interface KitPathKit {
  isAddItem2Kit?: boolean
  /** The item that was chosen for the kit. */
  item?: KitItem
  addItem2CartExpiryCheck(item: KitItem): Promise<void>
  onTheGoPriceCheck(item: KitItem): void
  addItem2Cart(itemId: number): Promise<void>
  /** Back to the screen that asked. */
  addItem2kit(): void
}

const NO_EXPIRY = '0000-00-00 00:00:00'
const IS_EXPIRED = 'This Item is Expired. Do you still want to add this product to Kit?'

export function installKitPath(screen: CommonValidationKit & KitPathKit, services: Services): void {
  const members: KitPathKit = {
    async addItem2CartExpiryCheck(item) {
      const isExpired = item.expiry_date !== NO_EXPIRY && hasExpired({ expiry: item.expiry_date })
      if (!isExpired || (await screen.confirmStep(IS_EXPIRED, 'Warning'))) screen.onTheGoPriceCheck(item)
    },
    onTheGoPriceCheck(item) {
      if (item.unit_price === '0.00') screen.showAlertPopup("can't add OTG item to Kit cart", "OTG item can't be added")
      else screen.item = { ...item, OtgItem: false }
    },
    addItem2Cart: item =>
      screen.runAlone(async () => {
        unlessRefused(await services.salesServerApis.addItem2CartApi({ item }))
        screen.addItem2kit()
      }),
    addItem2kit: () => services.navHandler.pop()
  }
  Object.assign(screen, members)
}

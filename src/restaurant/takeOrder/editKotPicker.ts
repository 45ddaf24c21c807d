/**
 * @unused Editing a KOT in two windows over the screen: one to pick dishes, one with its cart. A KOT is edited on the
 * dishes screen itself, which `openEditKot` of `kotList.ts` leads to.
 */
import type { Services } from '../../core/services'
import type { ListedItem } from '../../catalogue/itemRecords'
import type { ModalView } from '../../common/overlays/modalViews'
import type { TakeOrderScreen } from './TakeOrderCntrlr'

type FoundItem = ListedItem & { sellingPrice?: number }

export interface EditKotPicker {
  editKotModal: ModalView
  editKotCartModal: ModalView
  /** For the list from which one is picked. */
  itemsFoundByName: FoundItem[]
  itemsFoundByNum: FoundItem[]

  goEditKotcart(): void
  /** Both give the edit up. */
  closeEditKot(): void
  closeEditKotCart(): void
  /** For each key in the search box: lists what the text finds; Enter adds it. */
  addThisItem2Cart(text: string, event?: Pick<KeyboardEvent, 'key'>): Promise<void>
}

export function installEditKotPicker(screen: TakeOrderScreen, services: Services): void {
  const { appState, itemDataSvc, modalViews } = services

  function found(field: 'name' | 'item_number', text: string): FoundItem[] {
    const profile = appState.mergedConfigurationsData?.salesConfig?.pProfileId ?? ''
    return itemDataSvc.fullItemsCollection
      .filter(
        item => item.ItemType !== 'Ingredient' && `${item[field] ?? ''}`.toLowerCase().includes(text.toLowerCase())
      )
      .map(item => ({ ...item, sellingPrice: item.unitsInfo[item.baseUnitId]?.pProfilesData[profile]?.sellingPrice }))
  }

  function giveUp(view: ModalView): void {
    screen.emptyCart()
    view.hide()
  }

  const members: EditKotPicker = {
    editKotModal: modalViews.create('Restaurant/editKotLoadToCart', screen),
    editKotCartModal: modalViews.create('Restaurant/editKotCart', screen),
    itemsFoundByName: [],
    itemsFoundByNum: [],

    goEditKotcart: () => screen.editKotCartModal.show(),
    closeEditKot: () => giveUp(screen.editKotModal),
    closeEditKotCart: () => giveUp(screen.editKotCartModal),
    async addThisItem2Cart(text, event) {
      if (event?.key !== 'Enter' || !text) return screen.searchItem(text, true)
      const itemsFoundByName = found('name', text)
      const itemsFoundByNum = found('item_number', text).filter(
        ({ id }) => !itemsFoundByName.some(item => item.id === id)
      )
      Object.assign(screen, { itemsFoundByName, itemsFoundByNum })
      const [item, another] = [...itemsFoundByName, ...itemsFoundByNum]
      if (!item) return screen.itemDoesNotExistsWarning()
      if (another) return screen.createSelectSearchItemModalInstance()
      screen.clearSearch()
      screen.showCategoryView()
      await screen.addItem2CartExpiryCheck(item)
    }
  }
  Object.assign(screen, members)
}

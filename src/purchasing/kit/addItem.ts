/** From an item that was found to its line: straight there, or by the form that its kind needs. */
import { whenItemArrives } from '../../cart/salesControllerCommonSvc/newItem'
import { typedAmount } from '../../cart/typedAmount'
import type { FullItem } from '../../catalogue/itemRecords'
import { isAllowed } from '../../common/rights'
import type { UniqueDetails } from '../../common/screenKit'
import type { Services } from '../../core/services'
import type { ItemRequest } from '../receivingsServerApis'
import { isNumbered, type PurchaseLine } from '../serverPurchase'
import { shownPurchase, type PurchaseKit } from './purchaseKit'

type Discounted = Pick<PurchaseLine, 'discount' | 'discountBy' | 'discounted_price'>

export type ItemToBuy = FullItem & Discounted

export interface AddItemKit {
  /** Reads all of a listed item and takes it on. */
  checkForUIDDatails(item: { _id?: string; item_id?: number }): Promise<void>
  addThis2Cart(item: ItemToBuy): Promise<unknown>
  /** One unit, or those with these numbers. All of these give true when the goods are in the cart. */
  addItem2Cart(goods: ItemToBuy | PurchaseLine, uniqueDetails?: UniqueDetails[]): Promise<boolean>
  addSameBatchItem2Cart(line: PurchaseLine, uniqueDetails?: UniqueDetails[]): Promise<boolean>
  sendAddRequest(request: ItemRequest, name: string): Promise<boolean>
  /** Called by the plus of a line. */
  handleIncementAndDecrement(line: PurchaseLine): Promise<unknown>

  resetSearch(): void
  /** Offers to create what a search has not found. A code that was scanned need not be scanned again there. */
  itemDoesNotExistsWarning(scannedCode?: string): Promise<void>
  openNewItemSelect(barcode?: string): void
  /** Adds the item that the editor has brought back. */
  addingItemFromPurchase(): void
}

const SEARCHED: Record<string, string> = { 1: 'Name', 2: 'Barcode', 3: 'Item Code' }

export function installAddItem(screen: PurchaseKit, services: Services): void {
  const { appState, itemDataSvc, pickers, receivingsServerApis } = services
  const typedSearch = () => screen.itemSearchObject?.itemSearch ?? ''

  const members: AddItemKit = {
    async checkForUIDDatails({ _id, item_id }) {
      const search = typedSearch()
      const item = await itemDataSvc.getFullItemJson(_id ?? `item_${item_id}`)
      if (!item)
        return screen.showErrorPopUp('This item can’t be read on this device yet. Please try again in a moment.')
      await screen.addThis2Cart(item)
      // Anything else that stands there now is the next search.
      if (search && search === typedSearch()) screen.resetSearch()
    },
    async addThis2Cart(found) {
      if (found.ItemType === 'Prepared') return
      const item = withDiscount(services.utilsSvc.clone(found), services)
      const hasProfiles = appState.ConfigurationsData?.itemSettings?.enableIndividualPriceProfiles
      if (!item.hasVariants && isNumbered(item)) return screen.openUniqueDetailsModal(item, false)
      if (item.hasVariants && !item.multipleUnits) return screen.openItemAttributeModal?.(item)
      if (item.multipleUnits || hasProfiles) return screen.openMultipleUnitsModal?.(item)
      return screen.addItem2Cart(item)
    },
    addItem2Cart(goods, uniqueDetails = []) {
      const request = {
        ...(goods.hasVariants && goods),
        item: goods.item_id,
        unitId: 'line' in goods ? goods.unitId : goods.defaultPurchaseUnitId,
        discountBy: goods.discountBy,
        discount: goods.discount || 0,
        uniqueDetails,
        quantity: uniqueDetails.length
      }
      return screen.sendAddRequest(request, goods.name)
    },
    addSameBatchItem2Cart: (line, uniqueDetails) =>
      screen.sendAddRequest(sameBatchRequest(line, uniqueDetails), line.name),
    async sendAddRequest(request, name) {
      const { amount_tendered, amountDue } = shownPurchase(screen)
      const typed = typedAmount(services, amount_tendered, amountDue)
      const isAdded = await screen.changeCart(() => receivingsServerApis.addItem2ReceivingsCartApi(request))
      // Goods that come while money is counted change what is due, not what is paid.
      if (isAdded && typed) shownPurchase(screen).amount_tendered = typed
      if (isAdded) screen.showToast?.(`${name} Added to Cart`)
      return isAdded
    },
    handleIncementAndDecrement(shown) {
      const line = withDiscount(shown, services)
      return isNumbered(line) ? screen.openUniqueDetailsModal(line, true) : screen.addSameBatchItem2Cart(line)
    },

    resetSearch() {
      Object.assign(screen.searchText.searchObj, { searchField: '', searchFilterValue: '' })
      screen.clearSearch?.()
    },
    async itemDoesNotExistsWarning(scannedCode) {
      const searched = SEARCHED[appState.itemStatusObject?.status ?? ''] ?? 'Name/Barcode/Item Code'
      const barcode = searched === 'Barcode' ? typedSearch() : scannedCode
      const text = `Item with this ${searched} is not Available,Try Different Search Option or Please Add it to Inventory`
      screen.resetSearch()
      if (!isAllowed(appState, 'items', 'create')) return screen.showErrorPopUp(text, 'Warning')
      if (await screen.confirmStep(text, 'Warning')) screen.openNewItemSelect(barcode)
    },
    openNewItemSelect: barcode =>
      pickers.open('app.items', {
        text: 'Add to Purchase',
        typed: barcode,
        take: ({ item_id }) => (appState.itemObject = { item_id })
      }),
    addingItemFromPurchase: () =>
      whenItemArrives(services, item => {
        if (item.ItemType === 'Prepared') screen.showAlertPopup('Warning', 'Cannot purchase  prepared item')
        else void screen.checkForUIDDatails(item)
      })
  }
  Object.assign(screen, members)
}

/** As requests name it: the shop's method where there is none, and an amount as that of the whole line. */
export function withDiscount<Goods extends Discounted>(goods: Goods, { appState }: Services): Goods {
  const discountBy = goods.discountBy ?? appState.mergedConfigurationsData?.salesConfig?.defaultDiscountByMethod
  return { ...goods, discountBy, discount: discountBy === 'value' ? goods.discounted_price : goods.discount }
}

function sameBatchRequest(line: PurchaseLine, uniqueDetails?: UniqueDetails[]) {
  const { baseUnitId, batchId, discountBy, hasVariants, unitId, unitsInfo } = line
  return {
    ...(hasVariants ? { ...line, quantity: uniqueDetails?.length ?? 1 } : { attributeInfo: {} }),
    ...(uniqueDetails && { uniqueDetails }),
    ...{ baseUnitId, batchId, discountBy, unitId },
    item: line.item_id,
    discount: line.discount || 0,
    unitsInfo: { ...unitsInfo, [unitId]: { ...unitsInfo[unitId], quantity: 1 } },
    expiry: line.expiry ? new Date(line.expiry) : null
  }
}

/** A search for a host that hands over each key: by name, by barcode and by item code, among the items listed. */
import { onScopeDispose } from 'vue'
import type { ListedItem } from '../../catalogue/itemRecords'
import type { Services } from '../../core/services'
import type { PurchaseKit, PurchaseViews } from './purchaseKit'

/** Absent or 0: everywhere. */
type Scope = 0 | typeof NAMES_ONLY | typeof CODES_ONLY

export interface KeyboardSearchKit {
  itemsFoundByName: ListedItem[]
  itemsFoundByNum: ListedItem[]
  itemsFoundByCode: ListedItem[]
  /** @unused A burst of keys counts once; only Enter adds. */
  addThisItem2Cart(text: string, scope: Scope | undefined, key: { keyCode: number }): void
  /** @unused */
  createSearchSelectItemModalInstance(): void
  addItemFromSelectItemPopUp(item: ListedItem): Promise<void>
  closeSelectItem(): void
}

const NAMES_ONLY = 1
const CODES_ONLY = 2
const ENTER = 13
const QUIET_MS = 200

export function installKeyboardSearch(screen: PurchaseKit, services: Services, views: PurchaseViews): void {
  const { appState, itemDataSvc } = services
  let quiet: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(quiet), true)

  function add(item: ListedItem): Promise<void> {
    screen.resetSearch()
    return screen.checkForUIDDatails(item)
  }

  function search(text: string, scope?: Scope): unknown {
    const exact = scope ? [] : itemDataSvc.getItemByBarcodeNew(text)
    if (exact.length === 1) return add(exact[0])
    const isNamed = ({ name }: ListedItem) => name.toLowerCase().includes(text.toLowerCase())
    const hits = scope === CODES_ONLY ? [] : screen.itemsList.filter(isNamed)
    const further = (item?: ListedItem) => (item && !hits.some(({ id }) => id === item.id) ? [item] : [])
    screen.itemsFoundByName = [...hits]
    hits.push(...(screen.itemsFoundByNum = further(scope ? undefined : byNumber(text))))
    hits.push(
      ...(screen.itemsFoundByCode = further(scope === NAMES_ONLY ? undefined : itemDataSvc.getItemByItemCode(text)))
    )
    if (hits.length === 1) return add(hits[0])
    return hits.length || screen.itemDoesNotExistsWarning()
  }

  /** An EAN-8 may be stored without its check digit; the shop's own labels begin with the item's number. */
  function byNumber(text: string): ListedItem | undefined {
    const found = itemDataSvc.getItemByBarcodeNumber(text.slice(0, text.length === 8 ? 7 : 13))
    if (found) return found
    if (text.length === 8) return itemDataSvc.getItemByBarcodeNumber(text)
    return /^\d{13,14}$/.test(text) ? screen.itemsList.find(({ id }) => id === Number(text.slice(0, 5))) : undefined
  }

  const nothingFound = () => ({ itemsFoundByName: [], itemsFoundByNum: [], itemsFoundByCode: [] })

  const members: KeyboardSearchKit = {
    ...nothingFound(),
    addThisItem2Cart(text, scope, { keyCode }) {
      Object.assign(screen, nothingFound())
      clearTimeout(quiet)
      quiet = setTimeout(() => {
        if (appState.clientType !== 'MobileApp') screen.showAllItems?.()
        screen.searchText.searchObj.searchFilterValue = text
        if (text && keyCode === ENTER) search(text, scope)
      }, QUIET_MS)
    },
    createSearchSelectItemModalInstance: () => views.open('foundItems'),
    async addItemFromSelectItemPopUp(item) {
      screen.closeSelectItem()
      await add(item)
    },
    closeSelectItem: () => views.close('foundItems')
  }
  Object.assign(screen, members)
}

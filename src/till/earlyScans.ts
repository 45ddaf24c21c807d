/** Codes that are scanned before their items are in the lists, as in the first seconds after a login or a reload. */
import { onScopeDispose } from 'vue'
import { isBarcodeStrict } from '../catalogue/itemDataSvc/screenRules'
import { waysToHaveCode } from '../catalogue/itemDataSvc/searchText'
import type { ItemSearchKit } from '../catalogue/itemsSearchPagination/itemsSearchPagination'
import type { CommonValidationKit } from '../common/screenKit'
import { arrivalOf } from '../common/writeOnce'
import type { Services } from '../core/services'

type Host = Pick<ItemSearchKit, 'clearSearch' | 'itemSearchObject'> &
  Pick<CommonValidationKit, 'runAlone' | 'showErrorPopUp'> & { codeScanned(code: string): void }

/** A first copy of the shop can take minutes: no customer is kept waiting for that. */
const PATIENCE_MS = 5000
const ITEMS_ARE_COMING = 'The items are still on their way to this device. Please try again in a moment.'

/** Gives the function that holds such a code back, and scans it again once its item has come. */
export function earlyScans(screen: Host, services: Services): (code: string) => void {
  const { itemDataSvc, pouchPreChangesHelper } = services
  const held: string[] = []
  let isSecondTry = false
  let isVisitOver = false
  onScopeDispose(() => void (isVisitOver = true), true)

  function isListed(code: string): boolean {
    const ways = waysToHaveCode(isBarcodeStrict(services))
    return itemDataSvc.fullItemsCollection.some(item => ways.some(hasCode => hasCode(item, code)))
  }
  const haveAllCome = () => !pouchPreChangesHelper.areListsComing() || held.every(isListed)
  const tellNotAdded = (code: string) =>
    screen.showErrorPopUp(`${code} was not added. ${ITEMS_ARE_COMING}`, 'Not added')

  async function waitForItems(): Promise<void> {
    const wait = arrivalOf(haveAllCome, PATIENCE_MS).catch(() => undefined)
    // Nobody is to pay for a cart that lacks goods which were scanned.
    await Promise.all([wait, screen.runAlone(() => wait, 'Waiting for the items…')])
    held.splice(0).forEach(isVisitOver ? tellNotAdded : scanAgain)
  }

  function scanAgain(code: string): void {
    // The scanner may be in the middle of the next code.
    const { itemSearch } = screen.itemSearchObject
    isSecondTry = true
    screen.codeScanned(code)
    isSecondTry = false
    screen.itemSearchObject.itemSearch ||= itemSearch
  }

  return code => {
    screen.clearSearch()
    if (isSecondTry) tellNotAdded(code)
    else if (held.push(code) === 1) void waitForItems()
  }
}

/** What selling and buying do alike with a code or a name that was entered. */
import type { ItemSearchKit } from '../catalogue/itemsSearchPagination/itemsSearchPagination'
import type { ItemPages } from '../common/paging/pagingView'
import type { Services } from '../core/services'
import { earlyScans } from './earlyScans'

type Host = Parameters<typeof earlyScans>[0] & ItemSearchKit & ItemPages & { itemsList: readonly unknown[] }

export function enteredSearch(screen: Host, services: Services) {
  const { itemDataSvc, pouchPreChangesHelper } = services
  const holdBack = earlyScans(screen, services)

  function tellNotAdded(code: string, advice: string): void {
    screen.clearSearch()
    screen.showErrorPopUp(`${code} was not added. ${advice}`, 'Not added')
  }

  return {
    /** A scanner's text, whatever has the focus. Nobody looks at the cards meanwhile. */
    codeScanned(code: string): void {
      screen.itemSearchObject.itemSearch = code
      const isCode = screen.searchCode(code)
      const isLeft = screen.itemsList.length > 0 && screen.itemSearchObject.itemSearch === code
      if (!isLeft) return
      if (!isCode && pouchPreChangesHelper.areListsComing()) return holdBack(code)
      const reason = isCode ? 'Several items have this code: choose one.' : 'No item has this code.'
      screen.showErrorPopUp(`${code} was not added. ${reason}`, 'Not added')
    },
    /**
     * Lists what matches, and gives whether the screen may act on that list. A screen without cards
     * can't show several matches: it says where to choose one.
     */
    listMatches(hasCards: boolean, whereToChoose: string): boolean {
      const text = screen.itemSearchObject.itemSearch.trim()
      // Scanners know nothing of the category that happens to be open.
      if (!screen.itemsList.length && text) itemDataSvc.findByAll({ searchStr: text, limit: screen.pageSize })
      // What is not there yet must not be taken for a new item.
      if (!screen.itemsList.length && pouchPreChangesHelper.areListsComing()) holdBack(text)
      else if (screen.itemsList.length > 1 && !hasCards)
        tellNotAdded(text, `Several items match it: choose one ${whereToChoose}.`)
      else return true
      return false
    }
  }
}

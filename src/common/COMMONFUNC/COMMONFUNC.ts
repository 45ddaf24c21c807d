/** What many screens need in the same form, a file for each job. */
import type { Services } from '../../core/services'
import { pagingView, type ItemCounter, type ItemPagesScreen } from '../paging/pagingView'
import { pagingViewRep, type NumberedPagesScreen } from '../paging/pagingViewRep'
import { categoryViews } from './categoryViews'
import { handOvers, type HandOvers } from './handOvers'
import { kotPrinters, type KotPrinters } from './kotPrinters'
import { recordHelpers } from './recordHelpers'
import { smsText, type SmsValues } from './smsText'

export interface GrowingList {
  totalDisplayed: number
  loadMore(): void
}

interface OwnFunctions {
  /** Installs page number, page size and page count on a screen that picks items. */
  pagingView(screen: Partial<ItemPagesScreen>, categoryRegistry: ItemCounter): void
  /** @unused Installs numbered pages of the screen's `rData`. */
  pagingViewRep(screen: Partial<NumberedPagesScreen>): void
  /** @unused Lets the screen's list grow with each `loadMore()`. */
  itemDisplayFunc(screen: Partial<GrowingList>): void
  /** The text with its words SALEID, AMOUNT, COMPANY, CUSTOMER, DATE and URL filled. */
  getSMS(template: string, values?: SmsValues): string
  showFileInFolder(path: string): Promise<void>
  focusOnApplication(): void
}

export type CommonFunc = OwnFunctions & HandOvers & KotPrinters & typeof categoryViews & typeof recordHelpers

const ROWS_AT_ONCE = 20

export function COMMONFUNC(services: Services): CommonFunc {
  const { appState, desktopShell } = services
  return {
    ...categoryViews,
    ...handOvers(),
    ...kotPrinters(services),
    ...recordHelpers,
    pagingView: (screen, categoryRegistry) => pagingView(screen, categoryRegistry, services),
    pagingViewRep,
    itemDisplayFunc(partial) {
      const screen = partial as GrowingList
      screen.totalDisplayed = ROWS_AT_ONCE
      screen.loadMore = () => void (screen.totalDisplayed += ROWS_AT_ONCE)
    },
    getSMS: (template, values) =>
      values ? smsText(template, values, appState.mergedConfigurationsData?.ownersInfo?.company) : template,
    showFileInFolder: path => desktopShell.showFileInFolder(path),
    focusOnApplication: () => desktopShell.focusWindow()
  }
}

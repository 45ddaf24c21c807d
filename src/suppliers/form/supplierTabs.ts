/**
 * The form's sections as tabs that are walked by keyboard. No template shows these tabs: the sections of the form on
 * the screen are in `people/personForm.ts`.
 */
import type { Services } from '../../core/services'

/**
 * The order here is the order of walking, and the first entry is the tab chosen at the start. Each
 * `firstInput` is a class name without its dot.
 */
const TABS = [
  { name: 'Basic Details', id: 'basic_details', firstInput: 'basicDetailFirstInput' },
  { name: 'Personal Details', id: 'personal_details', firstInput: 'personalFirstInput' },
  { name: 'Credit Details', id: 'credit_details', firstInput: 'creditFirstInput' },
  { name: 'Purchase History', id: 'transaction_details', firstInput: 'saleHistoryFirstInput' },
  { name: 'Bank Details', id: 'bank_details', firstInput: 'bankFirstInput' },
  { name: 'Statutory Info', id: 'statutory_info', firstInput: 'statutoryFirstInput' }
] as const

type Tab = (typeof TABS)[number]

/** The flag of the chosen tab's id is true. */
export interface SupplierTabsKit extends Partial<Record<Tab['id'], boolean>> {
  supplierTabs: readonly Tab[]
  selectedTab: Tab['name']
  /** False: the next choice of a tab leaves the focus where it is. */
  sFocusOnItemInput: boolean
  currentTabFirstInputClass?: string
  selectTab(tab: Tab): void
  /** @unused */
  sNextTabFun(): void
  /** @unused */
  sPreviousTabFun(): void
  focusOnFirstInput(tab: Tab): void
  focusOnFirstClass(className: string): void
}

const FIRST_INPUT_DELAY_MS = 150
/**
 * Shorter than the delay for the input, so after a step the button is triggered first and the
 * tab's first input 50 ms later.
 */
const BUTTON_DELAY_MS = 100
const NEXT = '.sNextClassToFocus'
const PREVIOUS = '.sPrevClassToFocus'

/**
 * Undefined where there is no document, null where nothing matches, so the kit can also run
 * without a page.
 */
const find = (selector: string) => globalThis.document?.querySelector(selector)
const flagsOf = (chosen: Tab) => Object.fromEntries(TABS.map(({ id }) => [id, id === chosen.id]))

export function installSupplierTabs(screen: SupplierTabsKit, { hotKeyCommonFunc }: Services): void {
  // Walks from the selected tab by `distance`. At either end the index falls outside the array, as
  // 0 - 1 = -1 does, and nothing happens.
  function step(distance: number, button: string): void {
    const tab = TABS[TABS.findIndex(({ name }) => name === screen.selectedTab) + distance]
    if (!tab) return
    screen.selectTab(tab)
    setTimeout(() => hotKeyCommonFunc.trigger(find(button)), BUTTON_DELAY_MS)
  }

  const members: SupplierTabsKit = {
    supplierTabs: TABS,
    selectedTab: TABS[0].name,
    ...flagsOf(TABS[0]),
    sFocusOnItemInput: true,
    selectTab(tab) {
      // Read before the line below sets the flag back to true, so that false holds back the focus
      // for one choice only.
      if (screen.sFocusOnItemInput) screen.focusOnFirstInput(tab)
      Object.assign(screen, flagsOf(tab), { selectedTab: tab.name, sFocusOnItemInput: true })
    },
    sNextTabFun: () => step(1, NEXT),
    sPreviousTabFun: () => step(-1, PREVIOUS),
    focusOnFirstInput({ firstInput }) {
      setTimeout(() => {
        screen.currentTabFirstInputClass = firstInput
        screen.focusOnFirstClass(firstInput)
      }, FIRST_INPUT_DELAY_MS)
    },
    focusOnFirstClass(className) {
      // The button is the fallback for a tab whose first input is absent or disabled: the next
      // button if the page has one, otherwise the previous one.
      const button = find('#sNextTabButton') ? find(NEXT) : find('#sPreviousTabButton') && find(PREVIOUS)
      hotKeyCommonFunc.trigger(find(`.${className}:not(:disabled)`) ?? button)
    }
  }
  Object.assign(screen, members)
}

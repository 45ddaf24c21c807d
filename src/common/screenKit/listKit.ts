/** What lists share: the search text, filters, one open row, how much of a name is shown. */
import type { Services } from '../../core/services'
import type { SearchText } from '../searchText'
import { decimalCount } from '../numbers/decimals'

export interface ListKit {
  /** One record for all screens, so that each must empty it when it opens. */
  searchText: SearchText
  cleanSearchBox(): void
  /** For list filters: compares as texts, without regard to case. */
  startsWith(value: unknown, prefix: unknown): boolean
  decimalsLimit: number
  characterLimit: number
  iCharacterLimit: number
  /** The key of the one open row or panel; -1 when none is open. */
  toggleVar: string | number
  toggleFunc(key: string | number): void
}

export function installListKit(screen: ListKit, services: Services): void {
  const lowerCase = (value: unknown) => String(value).toLowerCase()
  const members: ListKit = {
    searchText: services.searchText,
    cleanSearchBox: () => void (screen.searchText.searchObj.searchField = ''),
    startsWith: (value, prefix) => lowerCase(value).startsWith(lowerCase(prefix)),
    decimalsLimit: decimalCount(services.appState.mergedConfigurationsData?.numberFormat?.decimalDigits ?? 2),
    characterLimit: 20,
    iCharacterLimit: 20,
    toggleVar: -1,
    toggleFunc: key => void (screen.toggleVar = screen.toggleVar === key ? -1 : key)
  }
  Object.assign(screen, members)
  screen.cleanSearchBox()
}

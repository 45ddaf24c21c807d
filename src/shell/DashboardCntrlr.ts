/** The home screen: a tile for each module that the user may open. */
import type { Services } from '../core/services'
import { permittedTiles, type Tile } from './dashboardTiles'
import { canOpen } from './moduleDispatcher'

export interface DashboardScreen {
  moduleSearch: string
  homePageModules: Tile[]
  filteredHomePageOptions: Tile[]
  dashBoardModuleSearch(text: string): void
  /** Enter in the search box opens the first tile that matches. */
  openFirst(): void
}

export function DashboardCntrlr(screen: DashboardScreen, services: Services): void {
  const { APPCONFIG, appState, shell } = services
  screen.moduleSearch = ''
  screen.homePageModules = permittedTiles(appState, APPCONFIG).filter(tile => canOpen(services, tile.changeState))
  screen.filteredHomePageOptions = screen.homePageModules

  screen.dashBoardModuleSearch = text => {
    const wanted = text.toLowerCase()
    screen.moduleSearch = text
    screen.filteredHomePageOptions = screen.homePageModules.filter(({ name }) => name.toLowerCase().includes(wanted))
  }
  screen.openFirst = () => {
    const [first] = screen.filteredHomePageOptions
    if (first) shell.changeState(first.changeState)
  }
}

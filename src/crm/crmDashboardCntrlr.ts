/** The CRM's home: a tile for each of its screens and each kind of campaign. */
import type { StateName } from '../core/screenStates'
import type { Services } from '../core/services'
import { CAMPAIGN_MODES, CRM_ENTRIES, SCREENS_BESIDE_CRM } from './crmEntries'

export interface CrmDashboardScreen {
  tiles: { name: string; icon: string; key: string }[]
  changeStatePromo(key: string): void
}

export function crmDashboardCntrlr(screen: CrmDashboardScreen, services: Services): void {
  const { APPCONFIG, crmService, GOBACK, navHandler } = services
  GOBACK.backButtonHandle()
  // Any edition other than "crm" loses the four entries marked for it, so 14 of the 18 remain.
  const entries = CRM_ENTRIES.filter(entry => !entry.isOnlyInCrmEdition || APPCONFIG.appName === 'crm')
  screen.tiles = entries.map(({ label, icon, key }) => ({ name: label, icon, key }))

  screen.changeStatePromo = key => {
    // Clears the mode of an earlier tile, which would otherwise stay set behind a key that
    // CAMPAIGN_MODES lacks.
    crmService.init()
    CAMPAIGN_MODES[key]?.(crmService)
    // The mode is set before the push, as the campaign screen opens in it. A key in neither table
    // must be the name of a screen, because the cast below checks nothing.
    if (key in CAMPAIGN_MODES) navHandler.push('app.campaign')
    else if (key in SCREENS_BESIDE_CRM)
      navHandler.push(SCREENS_BESIDE_CRM[key].state, SCREENS_BESIDE_CRM[key].parameters)
    else navHandler.push(key as StateName)
  }
}

/**
 * The frame around every screen: header, side menu, login and logout. One object for the
 * life of the application, given to templates beside their screen and never merged into it.
 * The login feature fills it.
 */
import { reactive } from 'vue'
import type { Services } from './services'

export interface Shell {
  /** What the header's back button does. A screen may replace it for the time of its visit. */
  softBack(): void
  gotoSupport(): void
}

export function shell(services: Services): Shell {
  return reactive({
    softBack: () => services.navHandler.pop(),
    gotoSupport: () => services.navHandler.popAllAndPush('app.support')
  })
}

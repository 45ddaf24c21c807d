/**
 * The frame around every screen: header, side menu, login and logout. One object for the
 * life of the application, given to templates beside their screen and never merged into it.
 */
import { reactive } from 'vue'
import type { Services } from '../app/services'
import type { CommonValidationKit } from '../common/screenKit'
import type { ModalView } from '../common/overlays/modalViews'
import { LoginCntrlr, type LoginScreen } from './LoginCntrlr'
import { openModule } from './moduleDispatcher'

export interface Shell {
  isMenuOpen: boolean
  /** What the header's back button does. A screen may replace it for the time of its visit. */
  softBack(): void
  /** Opens the screen behind a tile or menu entry. */
  changeState(key: string): void
  gotoSupport(): void
  /** The login form over the screen on show. */
  login(): void
  closeLogin(): void
  logOut(): Promise<void>
}

export function shell(services: Services): Shell {
  const { commonControllerValidationSvc, configDataSvc, loginServerApis, modalViews, navHandler } = services
  const frame = reactive({} as CommonValidationKit)
  commonControllerValidationSvc.loadScopeWithCommonValidationApis(frame)
  let loginModal: ModalView | undefined

  return reactive<Shell>({
    isMenuOpen: false,
    softBack: () => navHandler.pop(),
    changeState(key) {
      this.isMenuOpen = false
      openModule(services, key)
    },
    gotoSupport: () => navHandler.popAllAndPush('app.support'),
    login() {
      this.isMenuOpen = false
      const form = reactive({} as LoginScreen)
      LoginCntrlr(form, services)
      loginModal = modalViews.create('Login/login', form)
      loginModal.show()
    },
    closeLogin: () => loginModal?.remove(),
    async logOut() {
      this.isMenuOpen = false
      try {
        // The view of a shop without its server has nobody to tell.
        if (configDataSvc.isOnSiteAccess()) await loginServerApis.logOutApi()
        loginServerApis.doLogOut()
      } catch (error) {
        frame.handleError(error)
      }
    }
  })
}

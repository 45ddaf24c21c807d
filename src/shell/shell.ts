/**
 * The frame around every screen: header, side menu, login and logout. One object for the
 * life of the application, given to templates beside their screen and never merged into it.
 */
import { effectScope, reactive, type EffectScope } from 'vue'
import type { StateName } from '../core/screenStates'
import type { Services } from '../core/services'
import type { Shell } from '../core/shell'
import { isNoAnswer, NO_ANSWER } from '../common/restClient'
import type { CommonValidationKit } from '../common/screenKit'
import type { ModalView } from '../common/overlays/modalViews'
import { LoginCntrlr, type LoginScreen } from '../login/LoginCntrlr'
import { openModule, stateOfModule } from './moduleDispatcher'

/** Whether dragging opens the menu. A screen that is not named here leaves that as it was. */
const MENU_DRAGGING: Partial<Record<StateName, boolean>> = {
  'app.login': false,
  'app.permitted_modules': false,
  'app.customers': true,
  'app.employees': true,
  'app.items': true,
  'app.reports': true
}

export function shell(services: Services): Shell {
  const {
    appEvents,
    commonControllerValidationSvc,
    configDataSvc,
    loginServerApis,
    modalViews,
    navHandler,
    screenRouter
  } = services
  const popups = reactive({} as CommonValidationKit)
  commonControllerValidationSvc.loadScopeWithCommonValidationApis(popups)
  let loginForm: { modal: ModalView; visit: EffectScope } | undefined

  const frame = reactive<Shell>({
    isMenuOpen: false,
    isMenuDraggable: false,
    softBack: () => services.GOBACK.softBack(),
    changeState(key) {
      frame.isMenuOpen = false
      const open = () => openModule(services, key)
      // The screen on show stays as it is, so there is nothing to lose.
      if (stateOfModule(key) === services.appState.currentState) open()
      else void services.GOBACK.leave(open)
    },
    gotoSupport: () => navHandler.popAllAndPush('app.support'),
    login() {
      frame.isMenuOpen = false
      frame.closeLogin()
      const form = reactive({} as LoginScreen)
      const visit = effectScope(true)
      visit.run(() => LoginCntrlr(form, services))
      loginForm = { modal: modalViews.create('Login/login', form), visit }
      loginForm.modal.show()
    },
    closeLogin() {
      loginForm?.visit.stop()
      loginForm?.modal.remove()
      loginForm = undefined
    },
    logOut() {
      frame.isMenuOpen = false
      return services.GOBACK.leave(() => popups.runAlone(logOut))
    }
  })

  async function logOut(): Promise<void> {
    try {
      // Whoever looks at a shop without its store server is not logged in there.
      if (configDataSvc.isOnSiteAccess()) await loginServerApis.logOutApi()
    } catch (error) {
      // One that refuses has nobody to log out: it has forgotten the session.
      if (isNoAnswer(error) && !(await isLeftWithoutServer(services))) return
    }
    loginServerApis.doLogOut()
  }

  appEvents.on('sessionEnded', text => {
    popups.handleError(text)
    loginServerApis.doLogOut()
  })
  askBeforeReload(services)
  screenRouter.onChange(({ to }) => void (frame.isMenuDraggable = MENU_DRAGGING[to] ?? frame.isMenuDraggable))
  return frame
}

/** The page forgets what a reload's key finds on it, such as the bill of a table: it asks as the menu does. */
function askBeforeReload({ appLifetime, GOBACK }: Services): void {
  function onKey(event: KeyboardEvent): void {
    const isReload = event.key === 'F5' || ((event.ctrlKey || event.metaKey) && event.key === 'r')
    if (!isReload || event.defaultPrevented) return
    event.preventDefault()
    void GOBACK.leave(() => location.reload())
  }
  // Before the desktop shell's own handling, which reloads at once.
  globalThis.addEventListener?.('keydown', onKey, { capture: true })
  appLifetime.onStop(() => globalThis.removeEventListener?.('keydown', onKey, { capture: true }))
}

/** Nobody must stay in a shop that is switched off: another one, or this one's view, may be wanted. */
async function isLeftWithoutServer({ popups }: Services): Promise<boolean> {
  const leave = 'Log out here'
  const answer = await popups.show({
    title: 'Offline',
    text: NO_ANSWER,
    buttons: [{ text: 'Close' }, { text: leave, isPositive: true }]
  })
  return answer === leave
}

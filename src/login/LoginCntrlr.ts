/** The login form, as a screen and over another screen. */
import { watch } from 'vue'
import type { Services } from '../core/services'
import type { CommonValidationKit } from '../common/screenKit'
import type { LoginData } from './loginServerApis'
import type { RememberedLogin } from './rememberedLogins'
import type { ClientType } from '../common/sessionState'

export interface LoginScreen extends CommonValidationKit {
  loginData: { name: string; password: string }
  /** User name of the demonstration account, shown under the form of demonstration builds. */
  demoUserName?: string
  doLogin(): Promise<void>
  goToShops(): void
}

export function LoginCntrlr(screen: LoginScreen, services: Services): void {
  const { appState, commonControllerValidationSvc, loginServerApis, navHandler, rememberedLogins } = services
  commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
  let remembered: RememberedLogin | undefined

  screen.loginData = { name: '', password: '' }
  fillDemoAccount(screen, services)
  // A shop whose address was typed tells its name after the form is on show.
  watch(() => appState.serverLocation, recall, { immediate: true })
  async function recall(): Promise<void> {
    remembered = await rememberedLogins.recall()
    if (remembered) screen.loginData = { name: remembered.name, password: remembered.pwd }
  }

  function offerToRemember(): void {
    const { name, password } = screen.loginData
    if (!rememberedLogins.isAvailable || remembered?.pwd === password) return
    screen.showPopUpMsg('Remember password ?', '', () => rememberedLogins.remember({ name, pwd: password }))
  }

  async function logIn(): Promise<void> {
    const request = loginRequest(screen, services)
    if (request.clientType === 'MobileApp') offerToRemember()
    if (await loginServerApis.loginApi(request)) enterShop(services)
  }

  screen.doLogin = () => screen.runAlone(logIn, 'Logging in...')
  screen.goToShops = () => navHandler.setRootAndGo('app.servers')
  appState.OrderItems = []
}

function fillDemoAccount(screen: LoginScreen, { APPCONFIG, appState, configDataSvc, tendrikPouchSvc }: Services): void {
  function fill({ userName, password }: { userName: string; password: string }): void {
    screen.loginData = { name: userName, password }
    screen.demoUserName = userName
  }
  if (configDataSvc.isDemoApp() && appState.demoUser) fill(appState.demoUser)
  if (!APPCONFIG.cloudDemoHost || APPCONFIG.server !== APPCONFIG.cloudDemoHost) return
  tendrikPouchSvc.getDemoLoginUserCreds(account => {
    appState.demoUser = account
    fill(account)
  })
}

function loginRequest(screen: LoginScreen, services: Services): LoginData {
  const { password } = screen.loginData
  // Phones put a blank behind a word that they have completed.
  const name = screen.loginData.name.trim()
  const { mobileClientId } = services.appState
  // Screens ask for it too: what a phone does by itself, a desktop leaves out.
  const clientType = (services.appState.clientType = clientTypeOf(services))
  return {
    name,
    username: name.toLowerCase(),
    password,
    clientType,
    ...(clientType === 'MobileApp' && { clientId: mobileClientId })
  }
}

/** A device that never reported ready is a desktop. */
function clientTypeOf({ APPCONFIG, appState }: Services): ClientType {
  const { clientType = 'DeskTopApp' } = appState
  return clientType === 'Cloud' && APPCONFIG.appRunLocation !== 'cloud' ? 'MobileApp' : clientType
}

function enterShop(services: Services): void {
  const { APPCONFIG, appState, loginServerApis, navHandler, shell } = services
  shell.closeLogin()
  if (appState.appType === 'connect') APPCONFIG.appName = appState.appName = appState.appType = 'crm'
  loginServerApis.go2HomeScreen()
  if (APPCONFIG.appName === 'crm') navHandler.setRootAndGo('app.promo')
}

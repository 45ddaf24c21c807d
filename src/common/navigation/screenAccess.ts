/** Whether the user has what a screen's row asks for. Views of a remembered shop have its last user's rights. */
import type { AppState } from '../../core/appState'
import type { BuildConfig } from '../../core/buildConfig'
import { RESTAURANT_MODULES, type ModuleName } from '../../core/permissions'
import { screenStates, type Access, type StateName } from '../../core/screenStates'
import { hasRight, isOnMenu } from '../rights'
import { isServerless } from '../sessionState'

/** The menu of the CRM edition offers these to all its users. */
const CRM_MODULES: readonly string[] = ['crm', 'customers', 'employees', 'applicationSettings'] satisfies ModuleName[]

export function hasAccess(state: StateName, app: AppState, build: BuildConfig): boolean {
  return [screenStates[state].right].flat().some(access => isGranted(access, app, build))
}

function isGranted(access: Access, app: AppState, build: BuildConfig): boolean {
  if (access === 'everybody') return true
  if (!isInShop(app)) return false
  if (access === 'anyUser') return true
  if (access === 'demoTools') return hasDemoTools(app, build)
  if (app.appType === 'crm' && CRM_MODULES.includes(access)) return true
  if (!app.restaurant && access.split('.')[0] in RESTAURANT_MODULES) return false
  return isModule(access) ? isOnMenu(app, access) : hasRight(app, access)
}

const isModule = (access: Access): access is ModuleName => !access.includes('.')

export const isInShop = (app: AppState) => Boolean(app.isLoggedIn || isServerless(app))

export const hasDemoTools = (app: AppState, build: BuildConfig) =>
  build.bTimeMachine === true ||
  (isOnMenu(app, 'backUpAndRestore') && build.appName !== 'cloud' && build.appVersion === 'development')

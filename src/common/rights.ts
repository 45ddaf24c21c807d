/**
 * The permission map of a user: module → flags and named rights. Which modules and rights
 * there are is the store server's decision, so a missing one simply isn't granted.
 */
import type { AppState } from '../core/appState'
import type { ModuleName, Right, RightOf } from '../core/permissions'

export interface Grant {
  allowed: boolean
}

export interface ModuleFlags {
  /** The module stands in the menu and on the dashboard. */
  viewOnMenu: boolean
  /** Shortcuts of the editor. Readers look at each right's own `allowed`. */
  allowAll: boolean
  allowNone: boolean
  desc: string
}

export type ModuleRights = Partial<ModuleFlags> & { [right: string]: Grant | boolean | string | undefined }
export type UserEntitlements = Record<string, ModuleRights | undefined>

/** Gives a copy of the map in a user's first role. It stands there as a text, and in blank records as an object. */
export function rightsOfRole(role: string | UserEntitlements | undefined): UserEntitlements {
  const rights: unknown = JSON.parse(typeof role === 'string' ? role : JSON.stringify(role ?? null))
  if (typeof rights !== 'object' || rights === null)
    throw new Error('The store server did not say what this user may do')
  return rights as UserEntitlements
}

/** The map outlives the logout, so only a logged-in session has rights. */
function rightsOf(app: AppState, module: string): ModuleRights {
  return (app.isLoggedIn && app.userEntitlements?.[module]) || {}
}

export function isOnMenu(app: AppState, module: ModuleName): boolean {
  return rightsOf(app, module).viewOnMenu === true
}

export function isAllowed<Module extends ModuleName>(app: AppState, module: Module, right: RightOf<Module>): boolean {
  return isGranted(app, module, right)
}

/** The same for tables, which name a right in one text. */
export function hasRight(app: AppState, right: Right): boolean {
  const [module, name] = right.split('.')
  return isGranted(app, module, name)
}

const isGranted = (app: AppState, module: string, right: string): boolean => grants(rightsOf(app, module), right)

function grants(module: ModuleRights | undefined, right: string): boolean {
  const entry = module?.[right]
  return typeof entry === 'object' && entry.allowed === true
}

/** Nobody gives a right that he lacks. What an employee has already may stay. */
export const mayGive = (app: AppState, stored: UserEntitlements, module: string, right: string): boolean =>
  isAdministrator(app) || isGranted(app, module, right) || grants(stored[module], right)

/** A profile gives all its rights at once, and so does the password of somebody who has them. */
export const mayGiveAll = (app: AppState, rights: UserEntitlements, stored: UserEntitlements = {}): boolean =>
  Object.entries(rights).every(([name, module]) =>
    Object.keys(module ?? {}).every(right => !grants(module, right) || mayGive(app, stored, name, right))
  )

/** Profile of the shop's administrator. */
export const ADMIN_PROFILE = 'adminProfile'

export function isAdministrator(app: AppState): boolean {
  return app.isLoggedIn === true && app.userRole === ADMIN_PROFILE
}

/** Whoever could set an administrator's password, or become one, would have every right. */
export function mayManageProfile(app: AppState, profile: string): boolean {
  return profile !== ADMIN_PROFILE || isAdministrator(app)
}

/** How the permission editor reads and changes the entry of one module. */
import type { ModuleRights, Grant, UserEntitlements } from '../common/rights'

/** The map may also carry the keys of its database document, which are texts. */
export function modulesOf(permissions: UserEntitlements): [name: string, module: ModuleRights][] {
  return Object.entries(permissions).flatMap(([name, module]) => (typeof module === 'object' ? [[name, module]] : []))
}

const isRight = (entry: ModuleRights[string]): entry is Grant => typeof entry === 'object'

export function rightsIn(module: ModuleRights): [name: string, right: Grant][] {
  return Object.entries(module).flatMap(([name, entry]) => (isRight(entry) ? [[name, entry]] : []))
}

export function isTicked(module: ModuleRights, right: Grant): boolean {
  return (right.allowed || module.allowAll === true) && module.viewOnMenu === true && !module.allowNone
}

export function tickAllowAll(module: ModuleRights, isWanted: boolean): void {
  module.allowAll = isWanted
  if (isWanted) setAll(module, true)
}

export function tickAllowNone(module: ModuleRights, isWanted: boolean): void {
  module.allowNone = isWanted
  if (isWanted) setAll(module, false)
}

function setAll(module: ModuleRights, allowed: boolean): void {
  Object.assign(module, { allowAll: allowed, allowNone: !allowed, viewOnMenu: allowed })
  for (const [, right] of rightsIn(module)) right.allowed = allowed
}

/** A module stands in the menu as long as anything in it is allowed. */
export function tickRight(module: ModuleRights, right: Grant, isWanted: boolean): void {
  right.allowed = isWanted
  module.viewOnMenu = module.allowAll === true || rightsIn(module).some(([, { allowed }]) => allowed)
}

/** Takes off all others. */
export function keepRights(permissions: UserEntitlements, isKept: (module: string, right: string) => boolean): void {
  for (const [name, module] of modulesOf(permissions)) {
    for (const [right, entry] of rightsIn(module)) {
      if (!entry.allowed || isKept(name, right)) continue
      module.allowAll = false
      tickRight(module, entry, false)
    }
  }
}

/** "takeBackUp" → "Take Back Up": names of modules, rights and profiles come as keys. */
export function wordsOf(key: string): string {
  const words = key.replaceAll(/(?<=[a-z])(?=[A-Z])/g, ' ')
  return words.charAt(0).toUpperCase() + words.slice(1)
}

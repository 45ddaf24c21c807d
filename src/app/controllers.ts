/** The controllers of every screen, by the name that the table of screen states gives. */
import { controllers as customers } from '../customers'
import { controllers as login } from '../login'
import { controllers as masterData } from '../master-data'
import { controllers as sales } from '../sales'
import { controllers as settings } from '../settings'
import { controllers as storeLink } from '../store-link'
import type { Services } from './services'

/** Fills the screen object of one visit. What it watches or starts ends with the visit (onScopeDispose). */
export type Controller<Screen = never> = (screen: Screen, services: Services) => void

const controllers: Record<string, Controller> = {
  ...storeLink,
  ...login,
  ...settings,
  ...masterData,
  ...customers,
  ...sales
}

export function hasController(name: string): boolean {
  return Object.hasOwn(controllers, name)
}

export function runController(name: string, screen: object, services: Services): void {
  controllers[name]?.(screen as never, services)
}

import type { Services } from './services'

/** Fills the screen object of one visit. What it watches or starts ends with the visit (onScopeDispose). */
export type Controller<Screen = never> = (screen: Screen, services: Services) => void

/** The controllers of every screen, by the name that the table of screens gives. */
export type Controllers = ReadonlyMap<string, Controller>

/**
 * What a template works with: its screen (this visit), the application-wide state, the
 * frame around it, and, for pieces that draw themselves (popups, menus), the services.
 */
import { inject, provide, type Component, type InjectionKey } from 'vue'
import type { Shell } from './shell'
import type { AppState } from './appState'
import type { Services } from './services'

/** Every template by its name: "Sales/cart". */
export type Templates = ReadonlyMap<string, Component>

export const TEMPLATES: InjectionKey<Templates> = Symbol('templates')
export const SERVICES: InjectionKey<Services> = Symbol('services')
const SCREEN: InjectionKey<object> = Symbol('screen')

export function useServices(): Services {
  const services = inject(SERVICES)
  if (!services) throw new Error('No services are provided here')
  return services
}

export function useTemplates(): Templates {
  const templates = inject(TEMPLATES)
  if (!templates) throw new Error('No templates are provided here')
  return templates
}

export function provideScreen(screen: object): void {
  provide(SCREEN, screen)
}

/** The object that this template's screen filled: useScreen<SalesScreen>(). */
export function useScreen<Screen extends object>(): Screen {
  const screen = inject(SCREEN)
  if (!screen) throw new Error('No screen is provided here')
  return screen as Screen
}

/** For pieces that are also drawn outside a screen. */
export function useScreenIfAny<Screen extends object>(): Screen | undefined {
  return inject(SCREEN, undefined) as Screen | undefined
}

export function useApp(): AppState {
  return useServices().appState
}

export function useShell(): Shell {
  return useServices().shell
}

/**
 * Turns addresses into screen visits and back. Screens move with navHandler, which keeps
 * the stack; only navHandler and the few screens that leave the stack alone call go() here.
 */
import { shallowRef, type ShallowRef } from 'vue'
// eslint-disable-next-line no-restricted-imports -- this is what navHandler moves with
import { createMemoryHistory, createRouter, createWebHashHistory, type Router } from 'vue-router'
import { isStateName, screenStates, type StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import { hasAccess, isInShop } from './screenAccess'

export type StateParams = Record<string, unknown>
export type Direction = 'forward' | 'back' | 'root'

/** One stay on a screen. Each visit gets a controller and a screen object of its own. */
export interface ScreenVisit {
  id: number
  state: StateName
  parameters: StateParams
  /** From where it comes into sight. */
  direction: Direction
}

export interface StateChange {
  from: StateName | ''
  to: StateName
  /**
   * 'client': the screen that was asked for. 'refusal': another one, because that may not open.
   * 'browser': the one that the page opened with, or of a typed address.
   */
  cause: 'client' | 'refusal' | 'browser'
  /** The screen that is left waits for a record from the next one. */
  isPick: boolean
}

export interface ScreenRouter {
  readonly visit: ShallowRef<ScreenVisit | undefined>
  readonly vueRouter: Router
  /** Whether there is such a screen, and this build has it. */
  isBuilt(state: string): boolean
  /** Whether this build has it and this user may open it: ask before offering a way there. */
  canOpen(state: string): boolean
  /** Tells a user who lacks the screen's right so, and gives whether it did. */
  turnsAway(state: StateName, parameters?: StateParams): boolean
  go(state: StateName, parameters?: StateParams, direction?: Direction): void
  /** Called after the names of both screens are recorded and before the new one is set up. */
  onChange(listener: (change: StateChange) => void): void
}

declare module '../../core/appState' {
  interface AppState {
    /** Name of the screen that was left last; empty before the first change. */
    previousState?: StateName | ''
    currentState?: StateName
  }
}

const NO_PERMISSION = 'You have no permission to open this screen.'

export function screenRouter(services: Services): ScreenRouter {
  const { APPCONFIG, appState } = services
  const visit = shallowRef<ScreenVisit>()
  const listeners: ((change: StateChange) => void)[] = []
  let asked: Omit<ScreenVisit, 'id'> | undefined
  /** How far the browser moved by itself last: negative by its back button, 0 to a typed address. */
  let browserStep = 0

  const vueRouter = createRouter({
    history: typeof window === 'undefined' ? createMemoryHistory() : createWebHashHistory(),
    sensitive: true,
    routes: [
      ...Object.entries(screenStates).map(([name, { url }]) => ({
        name,
        path: '/app' + (url ?? '/' + name.slice('app.'.length)),
        component: NOTHING
      })),
      // Any other address, also the empty one that a page opens with: the guard leads it to the fallback.
      { path: '/:unknown(.*)', component: NOTHING }
    ]
  })
  vueRouter.options.history.listen((_to, _from, { delta }) => void (browserStep = delta))

  const fallback = (): StateName => (APPCONFIG.appRunLocation === 'cloud' ? 'app.login' : 'app.servers')

  const isBuilt = (state: string): state is StateName =>
    isStateName(state) && services.controllers.has(screenStates[state].controller)

  const canOpen = (state: string) => isBuilt(state) && hasAccess(state, appState, APPCONFIG)

  /** Picking a record is part of the caller's work, so the caller's right covers it. */
  const mayOpen = (state: string, parameters?: StateParams) =>
    parameters?.pick ? isBuilt(state) && isInShop(appState) : canOpen(state)

  function turnsAway(state: string, parameters?: StateParams): boolean {
    if (!appState.isLoggedIn || !isBuilt(state) || mayOpen(state, parameters)) return false
    void services.popups.show({ title: 'Message', text: NO_PERMISSION, buttons: [{ text: 'Close' }] })
    return true
  }

  /** A page that is opened or reloaded has no shop yet. It begins where one is chosen, also at the login's address. */
  const isPageOpening = () => !appState.currentState && !asked

  /**
   * The browser's back button does what the header's does: it closes windows first and stops
   * at the home screen, so that nobody loses a form or the session by it.
   */
  function goBackByClient(): void {
    // By then the router has put the address back.
    window.addEventListener('popstate', () => services.GOBACK.softBack(), { once: true })
  }

  /**
   * The router knows the back button only by a step onto an entry that it numbered itself. The first screen
   * has none beneath it, so back would leave the page; a typed address has the number of the one before.
   */
  function keepEntryBeneath(address: string, isTyped: boolean): void {
    const { history } = vueRouter.options
    if (appState.isLoggedIn && (isTyped || history.state.back === null)) history.push(address)
  }

  /** Nobody has asked yet whether what is typed on the screen, or begun there, may be dropped. */
  async function mayLeaveForTyped(): Promise<boolean> {
    let isLeft = false
    await services.GOBACK.leave(() => void (isLeft = true))
    return isLeft
  }

  vueRouter.beforeEach(to => {
    if (!asked && browserStep < 0) {
      goBackByClient()
      return false
    }
    const state = String(to.name)
    const parameters = asked?.state === state ? asked.parameters : undefined
    if (state === fallback() || (!isPageOpening() && mayOpen(state, parameters)))
      return Boolean(asked) || isPageOpening() || mayLeaveForTyped()
    if (!isPageOpening() && turnsAway(state, parameters)) return false
    return { name: fallback(), replace: true }
  })

  vueRouter.afterEach((to, _from, failure) => {
    if (failure) return
    const state = to.name as StateName
    const from = appState.currentState ?? ''
    const request = asked?.state === state ? asked : undefined
    const cause = request ? 'client' : asked ? 'refusal' : 'browser'
    keepEntryBeneath(to.fullPath, cause === 'browser')
    appState.previousState = from
    appState.currentState = state
    for (const listener of listeners) listener({ from, to: state, cause, isPick: Boolean(request?.parameters.pick) })
    visit.value = { parameters: {}, direction: 'root', ...request, state, id: (visit.value?.id ?? 0) + 1 }
  })

  return {
    visit,
    vueRouter,
    isBuilt,
    canOpen,
    turnsAway,
    async go(state, parameters = {}, direction = 'forward') {
      const request = { state, parameters, direction }
      asked = request
      await vueRouter[direction === 'forward' ? 'push' : 'replace']({ name: state })
      // Also when the screen was on show already: a later visit must not get these parameters.
      if (asked === request) asked = undefined
    },
    onChange: listener => void listeners.push(listener)
  }
}

/** The router only keeps addresses; ScreenHost draws the visit. */
const NOTHING = { render: () => null }

/**
 * How the user got to the screen on show: a stack of screen names. The bottom one is the
 * home page, beyond which back does not go. The stack changes at once; the screen follows.
 */
import { shallowRef } from 'vue'
import type { Direction, StateParams } from './screenRouter'
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'

export interface NavHandler {
  /** With {changeState: false} only the stack grows: the caller's link moves by itself. */
  push(state: StateName, parameters?: StateParams): void
  pop(): void
  /** Back to the last screen that is none of these. */
  popPast(states: readonly StateName[]): void
  popAllAndPush(state: StateName, parameters?: StateParams): void
  setRootAndGo(state: StateName): void
  goToRoot(): void
  goBackTo(state: StateName): void
  /** Leaves the screen on show for that one: back to it where it lies beneath, else in its place. */
  leaveFor(state: StateName): void
  getCurrentState(): StateName | undefined
  /** The screen that a round over several others began on. None of this client's screens sets one. */
  getCheckPoint(): string | undefined
  /** Whether there is a screen to go back to. */
  hasPrevious(): boolean
}

export function navHandler(services: Services): NavHandler {
  const { loggerSvc, screenRouter } = services
  const stack = shallowRef<readonly StateName[]>([])

  screenRouter.onChange(({ to, cause }) => {
    if (cause === 'refusal') stack.value = [to]
    // A screen that start-up has pushed comes once more as the page's address.
    if (cause === 'browser' && stack.value.at(-1) !== to) stack.value = [...stack.value, to]
  })

  /** What can't open must not stand on the stack either. */
  function canShow(state: StateName, parameters?: StateParams): boolean {
    if (screenRouter.isBuilt(state)) return !screenRouter.turnsAway(state, parameters)
    loggerSvc.error(`There is no screen "${state}"`)
    return false
  }

  function show(direction: Direction, parameters?: StateParams): void {
    const top = stack.value.at(-1)
    if (top) screenRouter.go(top, parameters, direction)
  }

  const dropTop = () => void (stack.value = stack.value.slice(0, -1))
  const clearToRoot = () => void (stack.value = stack.value.slice(0, 1))

  const handler: NavHandler = {
    push(state, parameters) {
      if (!canShow(state, parameters)) return
      stack.value = [...stack.value, state]
      if (parameters?.changeState !== false) show('forward', parameters)
    },
    pop() {
      if (!handler.hasPrevious()) return
      dropTop()
      show('back')
    },
    popPast(states) {
      while (handler.hasPrevious() && states.includes(stack.value.at(-1)!)) dropTop()
      show('back')
    },
    popAllAndPush(state, parameters) {
      if (!canShow(state, parameters)) return
      clearToRoot()
      handler.push(state, parameters)
    },
    setRootAndGo(state) {
      if (!canShow(state)) return
      stack.value = [state]
      show('root')
    },
    goToRoot() {
      clearToRoot()
      show('back')
    },
    goBackTo(state) {
      const position = stack.value.indexOf(state)
      if (position >= 0) stack.value = stack.value.slice(0, position + 1)
      show('back')
    },
    leaveFor(state) {
      if (!canShow(state)) return
      if (handler.hasPrevious()) dropTop()
      if (stack.value.at(-1) !== state) stack.value = [...stack.value, state]
      show('back')
    },
    getCurrentState: () => stack.value.at(-1),
    getCheckPoint: () => undefined,
    hasPrevious: () => stack.value.length > 1
  }
  return handler
}

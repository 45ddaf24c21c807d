/**
 * How the user got to the screen on show: a stack of screen names. The bottom one is the
 * home page, beyond which back does not go. The stack changes at once; the screen follows.
 */
import { shallowRef } from 'vue'
import type { Direction, StateParams } from '../../app/screenRouter'
import { isStateName, type StateName } from '../../app/screenStates'
import type { Services } from '../../app/services'

export interface NavHandler {
  /** With {changeState: false} only the stack grows: the caller's link moves by itself. */
  push(state: StateName, parameters?: StateParams): void
  pop(): void
  popAllAndPush(state: StateName, parameters?: StateParams): void
  setRootAndGo(state: StateName): void
  goToRoot(): void
  goBackTo(state: StateName): void
  getCurrentState(): StateName | undefined
  /** Whether there is a screen to go back to. */
  hasPrevious(): boolean
  /** Kept for callers; nothing sets a checkpoint. */
  getCheckPoint(): undefined
}

export function navHandler(services: Services): NavHandler {
  const { loggerSvc, screenRouter } = services
  const stack = shallowRef<readonly StateName[]>([])

  screenRouter.onChange(({ to, isAsked }) => {
    const isBrowsersBack = !isAsked && stack.value.at(-2) === to
    if (isBrowsersBack) dropTop()
  })

  function isKnown(state: string): boolean {
    if (isStateName(state)) return true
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
      if (!isKnown(state)) return
      stack.value = [...stack.value, state]
      if (parameters?.changeState !== false) show('forward', parameters)
    },
    pop() {
      if (!handler.hasPrevious()) return
      dropTop()
      show('back')
    },
    popAllAndPush(state, parameters) {
      if (!isKnown(state)) return
      clearToRoot()
      handler.push(state, parameters)
    },
    setRootAndGo(state) {
      if (!isKnown(state)) return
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
    getCurrentState: () => stack.value.at(-1),
    hasPrevious: () => stack.value.length > 1,
    getCheckPoint: () => undefined
  }
  return handler
}

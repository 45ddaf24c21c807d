/**
 * How the user got to the screen on show: a stack of screen names. The bottom one is the
 * home page, beyond which back does not go. The stack changes at once; the screen follows.
 */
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
  /** Kept for callers; nothing sets a checkpoint. */
  getCheckPoint(): undefined
}

export function navHandler(services: Services): NavHandler {
  const { loggerSvc, screenRouter } = services
  let stack: StateName[] = []

  screenRouter.onChange(({ to, isAsked }) => {
    const isBrowsersBack = !isAsked && stack.at(-2) === to
    if (isBrowsersBack) stack.pop()
  })

  function isKnown(state: string): boolean {
    if (isStateName(state)) return true
    loggerSvc.error(`There is no screen "${state}"`)
    return false
  }

  function show(direction: Direction, parameters?: StateParams): void {
    const top = stack.at(-1)
    if (top) screenRouter.go(top, parameters, direction)
  }

  const clearToRoot = () => void (stack = stack.slice(0, 1))

  const handler: NavHandler = {
    push(state, parameters) {
      if (!isKnown(state)) return
      stack.push(state)
      if (parameters?.changeState !== false) show('forward', parameters)
    },
    pop() {
      if (stack.length <= 1) return
      stack.pop()
      show('back')
    },
    popAllAndPush(state, parameters) {
      if (!isKnown(state)) return
      clearToRoot()
      handler.push(state, parameters)
    },
    setRootAndGo(state) {
      if (!isKnown(state)) return
      stack = [state]
      show('root')
    },
    goToRoot() {
      clearToRoot()
      show('back')
    },
    goBackTo(state) {
      const position = stack.indexOf(state)
      if (position >= 0) stack = stack.slice(0, position + 1)
      show('back')
    },
    getCurrentState: () => stack.at(-1),
    getCheckPoint: () => undefined
  }
  return handler
}

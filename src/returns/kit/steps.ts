import type { Services } from '../../core/services'
import type { ReturnKit } from './salesReturnCommonCnt'

const STEP_NAMES = ['returnCart', 'cart', 'returnPayment', 'returnsPaymentCheckout'] as const

type StepName = (typeof STEP_NAMES)[number]

interface Step {
  state: StepName
  template: string
}

export interface StepsKit {
  stateArray: Record<StepName, Step>
  /** The step on show. */
  currentState: Step
  changeState(step?: Step): void
  /** From the first step it leaves the screen. */
  goStepBack(): void
}

export function installSteps(screen: ReturnKit, { appState, navHandler, screenRouter }: Services): void {
  const steps = STEP_NAMES.map((state): Step => ({ state, template: `SalesReturns/${state}` }))

  const members: StepsKit = {
    stateArray: Object.fromEntries(steps.map(step => [step.state, step])) as StepsKit['stateArray'],
    currentState: steps[screenRouter.visit.value?.parameters.step === 'cart' ? 1 : 0],
    changeState(step) {
      if (!step?.template) return
      // That screen is the first step alone, without the frame that shows the others.
      if (appState.currentState === 'app.returnscart') navHandler.push('app.salesreturns', { step: step.state })
      else screen.currentState = step
    },
    goStepBack() {
      const before = steps[STEP_NAMES.indexOf(screen.currentState.state) - 1]
      if (before) screen.changeState(before)
      else navHandler.pop()
    }
  }
  Object.assign(screen, members)
}

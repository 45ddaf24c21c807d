/** The three screens of a purchase, and the ways back along them. */
import type { StateName } from '../core/screenStates'
import type { Services } from '../core/services'

const STEPS: readonly StateName[] = ['app.receivings', 'app.cartReceive', 'app.recpayment']

export const isAfterPicker = (state?: StateName): boolean => state === 'app.cartReceive' || state === 'app.recpayment'

/** Leads back to this step, also when the user did not pass it on the way here. */
export function backToStep({ navHandler }: Services, step: 'app.receivings' | 'app.cartReceive'): void {
  navHandler.popPast(STEPS.slice(STEPS.indexOf(step) + 1))
  if (navHandler.getCurrentState() !== step) navHandler.push(step)
}

/** To the screen that has handed a stored purchase over for changes. */
export const leaveSteps = ({ navHandler }: Services): void => navHandler.popPast(STEPS)

/*
 * Gathers the controllers of the demonstration's screens under their own names.
 */
import { dbManagersAndTimeMachine } from './dbManagersAndTimeMachine'
import { DemoLoginCntrlr } from './DemoLoginCntrlr'

export const controllers = { dbManagersAndTimeMachine, DemoLoginCntrlr }

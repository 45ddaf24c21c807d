import type { AppType } from '../../store-server/appTypes'
import type { Name } from '../harness/roadDevice'
import type { FieldDevice } from './device'

export type Step = (device: FieldDevice) => Promise<unknown>

/** How a form is reached, and how one goes on from it. */
export interface Form {
  /** Absent: retail. */
  appType?: AppType
  /** From the home screen. */
  open: Step
  /** Where a form closes as soon as somebody leaves it. */
  reopen?: Step
  /** The buttons with which one may go on. Absent: the window's main button. */
  go?: Name[]
  /** What is left to do until the form is sent. */
  finish?: Step
  /** Labels of fields that are no part of the form, or whose own rules refuse what is typed here. */
  except?: RegExp
  /** Only so many fields, where a list repeats them. */
  most?: number
}

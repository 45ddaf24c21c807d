/** Who is being paid, and for which bills. It is carried from one payment screen to the next. */
import type { PersonDocument } from '../../people/personDocument'
import type { Doubt } from '../../cart/bookOnce'
import type { PersonDues, PersonKind } from './viewElements'

export const ALL_BILLS = 'Select All Txns'
export const CHOSEN_BILLS = 'Select Transaction Manually'

export type SelectionType = typeof ALL_BILLS | typeof CHOSEN_BILLS

export interface Payee {
  kind: PersonKind
  id: number
  document: Partial<PersonDocument>
}

export interface PaymentInProgress extends Doubt {
  payee?: Payee
  /** What the person owes, and which bills are ticked. Absent until it has been read. */
  dues?: Partial<PersonDues>
  paymentSelectionType: SelectionType
}

export const paymentOf = (payee?: Payee): PaymentInProgress => ({
  payee,
  dues: undefined,
  paymentSelectionType: ALL_BILLS,
  unanswered: []
})

/** Whether a sale goes into another state, and where to. */
import type { GstUtils } from '../../common/gstUtils'

export type PaymentSection = 'showAdvance' | 'showAddress' | 'showBasic'

export interface DispatchKit extends Partial<Record<PaymentSection, boolean>> {
  /** Label to `bLocalTax`. */
  salesDispatchOption: Record<'Local' | 'Interstate', boolean>
  stateList: ReturnType<GstUtils['getStateList']>

  changeDispatchAddress(bLocalTax: boolean): Promise<void>
  setLocalResponse(answer?: unknown): void
  /** Opens the section, or closes it when it is open. At most one is. */
  toggelGroup(section: PaymentSection): void
  /** Without arguments it takes what was typed. */
  saveAddress(address?: string, pin?: string | number): void
  resetAddress(): void
}

import type { Services } from '../../core/services'
import type { SalesScreen } from '../SalesCntrlr'

export interface SuspendedActions {
  /** Asks what is to become of a parked sale. */
  showSuspendedOptions(saleId: number): Promise<void>
}

const TITLE = 'Manage Suspended Sales'
/** After this time the question closes by itself: the next customer may be there, and the cashier has forgotten it. */
const SHOWN_MS = 3000

export function installSuspendedActions(screen: SalesScreen, { popups }: Services): void {
  screen.showSuspendedOptions = async saleId => {
    const buttons = [{ text: 'Cancel' }, { text: 'Delete Sale' }, { text: 'Unsuspend Sale', isPositive: true }]
    const choice = popups.show({ title: TITLE, buttons })
    const sheet = popups.open.at(-1)
    setTimeout(() => sheet?.choose('Cancel'), SHOWN_MS)
    const chosen = await choice
    if (chosen === 'Unsuspend Sale') screen.confirmUnsuspendSale(saleId)
    if (chosen === 'Delete Sale') await screen.confirmDeleteSuspendedSale(saleId)
  }
}

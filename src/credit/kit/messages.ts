/** What the payments screens say in a window. */
import type { Services } from '../../core/services'
import type { PaymentsKit } from '../paymentsControllerCommonSvc'

export interface MessagesKit {
  /** Shows this text also while the store server is away. `showErrorPopUp` would then only say that. */
  showPopUp(message: string, title: string): void
  /** @unused Every button of these screens works. */
  YTI(): void
}

export function installMessages(screen: PaymentsKit, services: Services): void {
  const members: MessagesKit = {
    showPopUp: (text, title) => void services.popups.show({ title, text, buttons: [{ text: 'Close' }] }),
    YTI: () => screen.showErrorPopUp('comming soon... :)', 'Message')
  }
  Object.assign(screen, members)
}

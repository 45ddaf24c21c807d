/** What the payments screens say in a window, and the mail of a bill. */
import type { Services } from '../../core/services'
import { mailShownInvoice } from '../../printing/mail/mailShownInvoice'
import type { PaymentsKit } from '../paymentsControllerCommonSvc'

export interface MessagesKit {
  /** Shows this text also while the store server is away. `showErrorPopUp` would then only say that. */
  showPopUp(message: string, title: string): void
  /** No screen of this kit calls it. Bills are mailed from `bills/storedReceipts.ts`. */
  print2pdf(isResend?: boolean): void
  /** @unused Every button of these screens works. */
  YTI(): void
}

export function installMessages(screen: PaymentsKit, services: Services): void {
  const members: MessagesKit = {
    showPopUp: (text, title) => void services.popups.show({ title, text, buttons: [{ text: 'Close' }] }),
    print2pdf: isResend => mailShownInvoice(services, { sale: screen.serverSalesDataClone.salesData, isResend }),
    YTI: () => screen.showErrorPopUp('comming soon... :)', 'Message')
  }
  Object.assign(screen, members)
}

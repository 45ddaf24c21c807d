/*
 * Puts short messages and the mailing of the bill on show onto a payments screen, by assigning
 * them to the screen object.
 */
import type { Services } from '../../core/services'
import { mailShownInvoice } from '../../printing/mail/mailShownInvoice'
import type { PaymentsKit } from '../paymentsControllerCommonSvc'

export interface SmallMembersKit {
  /** Says its own text also while the store server is gone. */
  showPopUp(message: string, title: string): void
  print2pdf(isResend?: boolean): void
  YTI(): void
}

export function installSmallMembers(screen: PaymentsKit, services: Services): void {
  const members: SmallMembersKit = {
    showPopUp: (text, title) => void services.popups.show({ title, text, buttons: [{ text: 'Close' }] }),
    // The sale is looked up when the user asks, not at installation, so a bill must have been
    // loaded into `serverSalesDataClone` before.
    print2pdf: isResend => mailShownInvoice(services, { sale: screen.serverSalesDataClone.salesData, isResend }),
    YTI: () => screen.showErrorPopUp('comming soon... :)', 'Message')
  }
  Object.assign(screen, members)
}

import type { Services } from '../../core/services'
import type { PackageDetails } from '../packageDetails'
import type { MailedDocument } from './html2PdfSvc'
import { drawPackageSheet } from './drawPackageSheet'

declare module '../../core/appState' {
  interface AppState {
    /** The receipt on show may go out by mail. */
    bSendMail?: boolean
  }
}

/** Until the receipt's window is on the page. */
const DRAWING_DELAY_MS = 1000

interface ShownInvoice {
  sale: MailedDocument | undefined
  /** Also when it went out before. */
  isResend?: boolean
  packageDetails?: PackageDetails
}

/** `print2pdf` of every kit that shows receipts: mails the one on the screen, once. */
export function mailShownInvoice(services: Services, { sale, isResend, packageDetails }: ShownInvoice): void {
  const { appState, html2PdfSvc } = services
  if (!sale || !(appState.bSendMail || isResend)) return
  appState.bSendMail = false
  const type = appState.appType === 'restaurant' ? 'takeAway' : 'sales'
  const mailed = { ...sale }

  const receipt = watchForReceipt()
  setTimeout(() => {
    const settings = { ...appState.mergedConfigurationsData }
    const details = packageDetails?.data.length ? drawPackageSheet(packageDetails, settings) : undefined
    html2PdfSvc.setInfo(mailed, details && 'package-details')
    void html2PdfSvc.html2Pdf(receipt(), type, Boolean(details), details)
  }, DRAWING_DELAY_MS)
}

/** Keeps the first receipt that is drawn: a quick cashier has closed it, or has the next one open, before the mail goes. */
function watchForReceipt(): () => Element | null {
  const shown = () => document.querySelector('#receipt_wrapper')
  let receipt = shown()
  const drawing = new MutationObserver(() => void (receipt ??= shown()))
  drawing.observe(document.body, { childList: true, subtree: true })
  return () => {
    drawing.disconnect()
    return receipt
  }
}

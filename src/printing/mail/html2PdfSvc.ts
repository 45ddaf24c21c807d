/** Mails an invoice on the screen as a PDF, from the shop's own mailbox. Only the desktop shell can. */
import type { Services } from '../../core/services'
import type { Mail } from '../../platform/desktopShell'
import type { EmailSettings } from '../../settings/sections/messageSettings'
import type { OwnersInfo } from '../../settings/sections/shopSettings'
import { styledMarkup } from './styledMarkup'

export interface MailedDocument {
  sale_id?: number | string
  order_no?: number | string
  customer_id?: number | string
  email?: string
}

export interface Html2PdfSvc {
  /** What the next `html2Pdf` is about. A title is given for package details only. */
  setInfo(document: MailedDocument, title?: string): void
  /** `type` is "sales" or "takeAway". Never rejects: a mail that fails shows its own popup. */
  html2Pdf(invoice: Element | null, type?: string, hasPackageDetails?: boolean, details?: Element | null): Promise<void>
}

declare module '../../core/appState' {
  interface AppState {
    /** @unused Why the last invoice did not go out. The user is told in a window. */
    mailError?: string
  }
}

interface Info {
  customerEmail?: string
  invoiceFile: string
  detailsFile: string
  owner: OwnersInfo
}

const THANKS = 'Thanks for shopping with us'
const NOT_SENT = 'Failed to send email , please check your internet connection / mailing credentials'

export function html2PdfSvc(services: Services): Html2PdfSvc {
  const { appState, configDataSvc, desktopShell, loggerSvc, popups } = services
  // `setInfo` replaces this object whole and never changes it in place. A run that has taken hold
  // of the earlier one therefore keeps its own names and addresses.
  let info: Info = { invoiceFile: 'invoice.pdf', detailsFile: 'invoice-package-details.pdf', owner: {} }

  async function send(
    { company = '', email = '', emailPassword = '' }: OwnersInfo,
    to: string,
    files: Mail['attachments']
  ) {
    const mail: Mail = {
      from: { name: `${company} Report`, address: email },
      to,
      subject: `${company} Sales Invoice`,
      text: THANKS,
      html: `<b>${THANKS}</b>`,
      attachments: files
    }
    try {
      await desktopShell.sendMail({ user: email, password: emailPassword }, mail)
    } catch (error) {
      loggerSvc.error(error)
      appState.mailError = NOT_SENT
      void popups.show({ title: 'Error', text: NOT_SENT, buttons: [{ text: 'Close' }] })
    }
    // Reached after a failed mail too, since the error is not thrown on. The caller then goes on
    // to delete the files.
    appState.disableRestApiLoading = false
  }

  // Handles both outcomes, so a file that can't be deleted is logged and doesn't make `html2Pdf`
  // reject.
  const remove = (path: string) =>
    desktopShell.deleteFile(path).then(
      () => loggerSvc.info('file deleted'),
      () => loggerSvc.error('file delete failed')
    )

  return {
    setInfo({ sale_id, order_no, customer_id, email }, title = 'package-details') {
      // An empty or zero sale number falls through to the order number, and then to "invoice".
      const name = String(sale_id || order_no || 'invoice')
      // With a customer number only the customer's record counts: if it is unknown, `email` is not
      // used in its place. The owner is copied, so replacing a field in the settings later doesn't
      // alter a mail under way.
      info = {
        customerEmail: customer_id ? services.customerDataSvc.getCustomerById(customer_id)?.email : email,
        invoiceFile: fileName(name),
        detailsFile: fileName(`${name}-${title}`),
        owner: { ...appState.mergedConfigurationsData?.ownersInfo }
      }
    },

    async html2Pdf(invoice, type, hasPackageDetails, details) {
      if (!configDataSvc.isElectron()) return
      const settings = appState.mergedConfigurationsData?.enableEmail
      if (!type) return loggerSvc.error('type must be passed for entitlement checkings')
      // Only a real `true` counts; the text "true" leaves mail switched off.
      if (settings?.value !== true) return loggerSvc.info('email is not enabled')
      if (settings.afterSale !== true) return loggerSvc.info('email for sale is not enabled')
      // The next sale may bring its own while this one is being rendered.
      const job = info
      const to = recipients(settings, job)
      if (!to) return

      // Declared outside the `try`, so that the deletion at the end also finds the PDFs made
      // before a failure.
      const files: Mail['attachments'] = []
      try {
        // The markup of both documents is taken before the first wait, so a receipt that closes
        // meanwhile is still mailed as it was. A missing element throws here, before anything is
        // rendered or sent.
        const sheets = [{ filename: 'Invoice', file: job.invoiceFile, markup: styledMarkup(invoice) }]
        if (hasPackageDetails)
          sheets.push({ filename: 'Invoice Package Details', file: job.detailsFile, markup: styledMarkup(details) })
        // A path is listed only once its PDF is made, so the deletion never asks for one that
        // failed.
        for (const { filename, file, markup } of sheets)
          files.push({ filename, path: await desktopShell.renderPdf(markup, file), contentType: 'application/pdf' })
        await send(job.owner, to, files)
      } catch (error) {
        loggerSvc.error(error)
      }
      await Promise.all(files.map(({ path }) => remove(path)))
    }
  }
}

/**
 * "POS 12" becomes "pos-12.pdf". Slashes and dots turn into hyphens as well, so a number can't
 * name another folder.
 */
const fileName = (name: string) => `${name.toLowerCase().replace(/[^a-z0-9]+/g, '-')}.pdf`

/**
 * Each address is followed by a comma, the last one too. One that is switched on but empty adds
 * nothing, and an empty result tells `html2Pdf` to stop before rendering.
 */
function recipients({ othersEmail, toCustomer, toOthers, toOwner }: EmailSettings, { customerEmail, owner }: Info) {
  const addresses = [toOwner && owner.email, toOthers && othersEmail, toCustomer && customerEmail]
  return addresses.map(address => (address ? `${address},` : '')).join('')
}

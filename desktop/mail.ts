import { createTransport } from 'nodemailer'
import type { DesktopFiles, Mail, Mailbox } from '../src/platform/desktopShell'

export interface MailService {
  host: string
  port: number
  /** For a server whose certificate no public authority has signed. */
  certificate?: string
}

/** The port on which a connection begins plain; there the password waits for TLS too. */
const STARTTLS_PORT = 587

export async function sendMail(service: MailService, files: DesktopFiles, mailbox: Mailbox, mail: Mail): Promise<void> {
  const { from, to, subject, text, html } = mail
  const attachments = await Promise.all(
    mail.attachments.map(async ({ contentType, filename, path }) => ({
      filename,
      contentType,
      content: Buffer.from(await files.readFile(path))
    }))
  )
  const transport = createTransport({
    host: service.host,
    port: service.port,
    secure: service.port !== STARTTLS_PORT,
    requireTLS: true,
    tls: { ca: service.certificate },
    auth: { user: mailbox.user, pass: mailbox.password },
    // Or a body could name any file of the machine.
    disableFileAccess: true,
    disableUrlAccess: true
  })
  await transport.sendMail({ from, to, subject, text, html, attachments })
}

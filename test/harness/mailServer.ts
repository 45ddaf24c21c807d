/** A mail service on loopback that speaks TLS only and knows one password. */
import { execFileSync } from 'node:child_process'
import { once } from 'node:events'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { SMTPServer } from 'smtp-server'
import type { MailService } from '../../desktop/mail'

export interface MailServer {
  service: MailService
  received: { user: string; to: string[]; message: string }[]
  close(): Promise<void>
}

export async function startMailServer(password: string): Promise<MailServer> {
  // The address must be among the certificate's alternative names, because a client that connects
  // to an IP address checks it against those and not against the common name.
  const request = 'req -x509 -newkey rsa:2048 -nodes -keyout - -subj /CN=test -addext subjectAltName=IP:127.0.0.1'
  // The key and the certificate both go to standard output, so this one text serves for both
  // options below. Needs `openssl` on the path; piping keeps its progress output out of the test's
  // own.
  const keyAndCertificate = execFileSync('openssl', request.split(' '), { encoding: 'utf8', stdio: 'pipe' })
  const received: MailServer['received'] = []
  const smtp = new SMTPServer({
    secure: true,
    key: keyAndCertificate,
    cert: keyAndCertificate,
    disableReverseLookup: true,
    // Any user name passes with the right password, and is what `received` later shows as the
    // user.
    onAuth: (login, _session, done) =>
      login.password === password ? done(null, { user: login.username }) : done(new Error('Login refused')),
    async onData(stream, session, done) {
      const { envelope } = session
      // The entry is added only once the whole message has been read, and `done` follows, so a
      // client that hears of success finds its mail already in `received`.
      received.push({
        user: String(session.user),
        to: envelope.rcptTo.map(({ address }) => address),
        message: await text(stream)
      })
      done()
    }
  })
  const server = smtp.listen(0, '127.0.0.1')
  await once(server, 'listening')
  return {
    service: { host: '127.0.0.1', port: (server.address() as AddressInfo).port, certificate: keyAndCertificate },
    received,
    close: () => new Promise(resolve => smtp.close(resolve))
  }
}

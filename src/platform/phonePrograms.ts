/**
 * Calls, text messages and e-mails go out through the device's own programs, which open with
 * everything filled in. A device without such a program does nothing.
 */
import type { Services } from '../app/services'

export interface PhonePrograms {
  call(phoneNumber: string): void
  writeSms(phoneNumber: string, text: string): void
  writeEmail(email: { to: string; subject: string; text: string }): void
}

export function phonePrograms(_services: Services): PhonePrograms {
  const open = (address: string) => window.open(address, '_self')
  const escaped = encodeURIComponent
  return {
    call: phoneNumber => void open(`tel:${phoneNumber}`),
    writeSms: (phoneNumber, text) => void open(`sms:${phoneNumber}?body=${escaped(text)}`),
    writeEmail: ({ to, subject, text }) => void open(`mailto:${to}?subject=${escaped(subject)}&body=${escaped(text)}`)
  }
}

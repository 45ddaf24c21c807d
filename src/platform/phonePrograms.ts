/**
 * Calls, text messages and e-mails go out through the device's own programs, which open with
 * everything filled in. A device without such a program does nothing.
 */
import type { Services } from '../core/services'
import { inTurn } from '../core/inTurn'
import { wait } from '../core/wait'

export interface PhonePrograms {
  call(phoneNumber: string): void
  writeSms(phoneNumber: string, text: string): void
  writeEmail(email: { to: string; subject: string; text: string }): void
}

/** A program that is asked for at once would keep the one before it from opening. */
const PAUSE_MS = 1000

export function phonePrograms(_services: Services): PhonePrograms {
  const afterTheLast = inTurn()
  const open = (address: string) =>
    afterTheLast(async () => {
      window.open(address, '_self')
      await wait(PAUSE_MS)
    })
  const escaped = encodeURIComponent
  return {
    call: phoneNumber => void open(`tel:${phoneNumber}`),
    writeSms: (phoneNumber, text) => void open(`sms:${phoneNumber}?body=${escaped(text)}`),
    writeEmail: ({ to, subject, text }) => void open(`mailto:${to}?subject=${escaped(subject)}&body=${escaped(text)}`)
  }
}

/**
 * A call that must not be made twice. No answer does not mean "not done", so this never sends
 * again: it looks what is true, and says so.
 *
 *   const sale = await writeOnce(services, {
 *     what: 'The payment',
 *     send: () => server.addPayment(payment),
 *     check: () => server.getSale().then(sale => (sale.payments.length > countBefore ? sale : undefined))
 *   })
 *
 * It resolves only when the work is stored. Whatever it throws is fit for `handleError`.
 */
import { watch } from 'vue'
import type { Services } from '../core/services'
import { isNoAnswer } from './restClient'

export interface Write<Answer, Found> {
  /** Begins the sentences that the user reads: "The sale". */
  what: string
  send(): Promise<Answer>
  /**
   * Reads again after a lost answer. Gives what shows that the work is stored, nothing when it
   * surely is not, and throws when it can't tell. Without it the user is told to look.
   */
  check?(): Promise<Found | undefined>
  /**
   * A browser may repeat a call by itself, and the repeat be refused ("The cart is empty").
   * Only for a check that nothing but this very call can satisfy.
   */
  checksRefusal?: boolean
  /** Takes the message that the work is stored, for a caller that opens a window next: that would cover it. */
  tellStored?(text: string): void
}

/** The call got no answer, and the work was not found. */
export class LostAnswer extends Error {
  readonly mayBeStored: boolean

  constructor(what: string, mayBeStored: boolean) {
    super(
      mayBeStored
        ? `The store server did not answer. ${what} may be stored: look before you enter it again.`
        : `The store server did not answer. ${what} is not stored: please try again.`
    )
    this.mayBeStored = mayBeStored
  }
}

export async function writeOnce<Answer, Found = never>(
  { popups }: Services,
  write: Write<Answer, Found>
): Promise<Answer | Found> {
  try {
    return await write.send()
  } catch (failure) {
    const found = await findAfter(failure, write)
    const text = `The store server’s answer was lost. ${write.what} is stored: do not enter it again.`
    if (write.tellStored) write.tellStored(text)
    else void popups.show({ title: 'Stored', text, buttons: [{ text: 'Ok', isPositive: true }] })
    return found
  }
}

async function findAfter<Found>(failure: unknown, { what, check, checksRefusal }: Write<unknown, Found>) {
  const isLost = isNoAnswer(failure)
  if (!isLost && !checksRefusal) throw failure
  const result = await check?.().then(
    found => ({ found }),
    () => undefined
  )
  if (result?.found) return result.found
  throw isLost ? new LostAnswer(what, result === undefined) : failure
}

const REPLICATION_PATIENCE_MS = 3000

/**
 * A check by the device's own lists: waits until `find` gives something. A replica may lag, so
 * what does not arrive is never taken for "not stored".
 */
export function arrivalOf<Found>(find: () => Found | undefined): Promise<Found> {
  return new Promise((resolve, reject) => {
    const present = find()
    if (present) return resolve(present)
    const stop = watch(find, found => found && end(() => resolve(found)))
    const timer = setTimeout(() => end(() => reject(new Error('Nothing has arrived'))), REPLICATION_PATIENCE_MS)
    function end(settle: () => void): void {
      stop()
      clearTimeout(timer)
      settle()
    }
  })
}

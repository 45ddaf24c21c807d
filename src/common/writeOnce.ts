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
 *
 * Built on it, in `cart/`: `safeWrites` for what a cart shows, `bookOnce` for what only the books show.
 * Both set a `completionMark`, for the page that is closed before the answer comes.
 */
import { watch } from 'vue'
import type { Services } from '../core/services'
import { ChangedMeanwhile, isNoAnswer, NO_ANSWER } from './restClient'
import { isServerless } from './sessionState'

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
  /** For opening a window, such as a receipt: after the call it would cover the message that the work is stored. */
  onStored?(result: Answer | Found): void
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
  services: Services,
  write: Write<Answer, Found>
): Promise<Answer | Found> {
  const { result, isAnswered } = await sendOnce(services, write)
  write.onStored?.(result)
  if (!isAnswered)
    services.popups.tell(
      'Stored',
      `The store server’s answer was lost. ${write.what} is stored: do not enter it again.`
    )
  return result
}

/** The same without a word, for a caller whose own message of success says that it is stored. */
export async function sendOnce<Answer, Found = never>(
  { appState, storeLink }: Services,
  write: Omit<Write<Answer, Found>, 'onStored'>
) {
  // Out of reach, no call leaves the device, so there is no doubt.
  // Otherwise nothing is awaited: a form may be emptied right behind the call.
  const isInDoubt = appState.isTendrikServerAvailable === false
  if (isServerless(appState) || (isInDoubt && (await storeLink.isOutOfReach()))) throw NO_ANSWER
  try {
    return { result: await write.send(), isAnswered: true }
  } catch (failure) {
    // By its key a repeat gets the answer of the first call: here somebody else was faster.
    if (storeLink.knowsCallKeys && failure instanceof ChangedMeanwhile) throw failure
    return { result: await findAfter(failure, write), isAnswered: false }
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

/**
 * When a connection that was kept open is reset, a browser sends the call again by itself. A page can
 * neither forbid that nor see it. Store servers that know call keys carry it out once; with others only what
 * is stored shows it, and that may as well be somebody else's.
 */
export function tellOfRepeat({ popups }: Services, which: string, times: number, remedy: string): void {
  const often = times === 2 ? 'twice' : `${times} times`
  const text = `${which} is in the books ${often}. Unless somebody else has entered the same, the network has repeated it.`
  popups.tell(`Stored ${often}?`, `${text} In that case:\n${remedy}`)
}

const REPLICATION_PATIENCE_MS = 3000

/**
 * A check by the device's own lists: waits until `find` gives something. A replica may lag, so
 * what does not arrive is never taken for "not stored".
 */
export function arrivalOf<Found>(find: () => Found | undefined, patienceMs = REPLICATION_PATIENCE_MS): Promise<Found> {
  return new Promise((resolve, reject) => {
    const present = find()
    if (present) return resolve(present)
    const stop = watch(find, found => found && end(() => resolve(found)))
    const timer = setTimeout(() => end(() => reject(new Error('Nothing has arrived'))), patienceMs)
    function end(settle: () => void): void {
      stop()
      clearTimeout(timer)
      settle()
    }
  })
}

/**
 * Sends a return or a credit payment. The store server would book the same one again, and has no
 * cart that tells whether it did: what became of a lost answer is counted in the shop's books.
 */
import { completionMark } from '../cart/completionMark'
import { LostAnswer, writeOnce } from '../common/writeOnce'
import type { Services } from '../core/services'

type Kind = 'return' | 'payment'

export interface Booking<Answer> {
  kind: Kind
  total: number
  send(): Promise<Answer>
  /** How often the books hold it by now. */
  count: () => Promise<number>
  doubt: Doubt
}

/** Outlives the screen, so that a second try looks for the first before it sends, whatever was changed since. */
export interface Doubt {
  /** The `count` of each try that got no answer. */
  unanswered: (() => Promise<number>)[]
}

interface Booked<Answer> {
  /** Absent when it was lost. */
  answer?: Answer
  /** False: an earlier try is stored, which was not like this one. There is nothing to make a receipt of. */
  isAsSent: boolean
}

const LOOKS = 12
const LOOK_PAUSE_MS = 250

/** Resolves only when it is stored. What it throws is fit for `handleError`. */
export async function bookOnce<Answer>(services: Services, booking: Booking<Answer>): Promise<Booked<Answer>> {
  const { doubt, kind, total } = booking
  const what = `The ${kind}`
  if ((await Promise.all(doubt.unanswered.map(count => count()))).some(Boolean)) {
    tell(services, 'Stored', `${what} was stored at the first try. It was not sent again.`)
    return { isAsSent: (await booking.count()) > 0 }
  }
  const mark = completionMark(services, kind)
  await mark.set({ total, time: Date.now() })
  try {
    const { answer } = await writeOnce<{ answer?: Answer }, { answer?: Answer }>(services, {
      what,
      send: async () => ({ answer: await booking.send() }),
      async check() {
        if (await reaches(booking, 1)) return {}
        // The device's copy may lag, so this is no "not stored".
        throw new Error('Nothing has arrived')
      }
    })
    void warnOfRepeat(services, booking)
    return { answer, isAsSent: true }
  } catch (failure) {
    if (failure instanceof LostAnswer) doubt.unanswered.push(booking.count)
    throw failure
  } finally {
    await mark.remove()
  }
}

/** For the screens where it would be entered again: tells of one that was under way when the page was closed. */
export async function tellOfInterrupted(services: Services, kind: Kind): Promise<void> {
  const mark = completionMark(services, kind)
  const interrupted = await mark.get()
  if (!interrupted) return
  const { dateTime, money } = services.displayFilters
  const which = `The ${kind} of ${money(interrupted.total)} from ${dateTime(interrupted.time)}`
  tell(services, 'Message', `${which} got no answer. It may be stored: look before you enter it again.`)
  await mark.remove()
}

async function reaches(booking: Booking<unknown>, times: number): Promise<boolean> {
  for (let look = 0; look < LOOKS; look++) {
    if ((await booking.count().catch(() => 0)) >= times) return true
    await new Promise(resolve => setTimeout(resolve, LOOK_PAUSE_MS))
  }
  return false
}

/** A browser repeats a call by itself when its connection is reset. */
async function warnOfRepeat(services: Services, booking: Booking<unknown>): Promise<void> {
  if (await reaches(booking, 2))
    tell(
      services,
      'Stored twice',
      `The ${booking.kind} is in the books twice: the network has repeated it. Please tell the owner.`
    )
}

const tell = ({ popups }: Services, title: string, text: string) =>
  void popups.show({ title, text, buttons: [{ text: 'Ok', isPositive: true }] })

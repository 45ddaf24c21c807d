/**
 * Sends a return, a credit payment or a stock change. The store server would book the same one again,
 * and has no cart that tells whether it did: what became of a lost answer is counted in the shop's books.
 */
import { completionMark, type Completion } from './completionMark'
import { isNoAnswer } from '../common/restClient'
import { LostAnswer, writeOnce } from '../common/writeOnce'
import type { Services } from '../core/services'

type Kind = 'return' | 'payment' | 'stock change'

export interface Booking<Answer> {
  kind: Kind
  /** Money, or a text that says how much of what. */
  total: Completion['total']
  send(): Promise<Answer>
  /** How often the books hold it by now. */
  count: () => Promise<number>
  doubt: Doubt
  /** Shows the receipt. What there is to tell comes after it, and so lies on top. */
  onStored(booked: Booked<Answer>): void
}

/** Outlives the screen, so that a second try looks for the first before it sends, whatever was changed since. */
export interface Doubt {
  /** For each try that got no answer: whether it has turned up since. */
  unanswered: (() => Promise<boolean>)[]
}

interface Booked<Answer> {
  /** Absent when it was lost. */
  answer?: Answer
  /** False: an earlier try is stored, which was not like this one. There is nothing to make a receipt of. */
  isAsSent: boolean
}

const LOOKS = 12
/** Most refusals are meant, and somebody waits to read them. */
const LOOKS_AFTER_REFUSAL = 5
const LOOK_PAUSE_MS = 250

/** What it throws is fit for `handleError`. */
export async function bookOnce<Answer>(services: Services, booking: Booking<Answer>): Promise<void> {
  const { doubt, kind, total } = booking
  if ((await Promise.all(doubt.unanswered.map(hasTurnedUp => hasTurnedUp()))).some(Boolean)) {
    booking.onStored({ isAsSent: (await booking.count()) > 0 })
    return tell(services, 'Stored', `The ${kind} was stored at the first try. It was not sent again.`)
  }
  // What is there before the call is another till's.
  const before = await booking.count().catch(() => 0)
  const count = async () => (await booking.count()) - before
  const mark = completionMark(services, kind)
  await mark.set({ total, time: Date.now() })
  try {
    const { answer, notice } = await sendAndLook(services, { ...booking, count })
    booking.onStored({ answer, isAsSent: true })
    if (notice) tell(services, 'Stored', notice)
    void warnOfRepeat(services, { ...booking, count })
  } catch (failure) {
    if (failure instanceof LostAnswer) doubt.unanswered.push(async () => (await count()) > 0)
    throw failure
  } finally {
    await mark.remove()
  }
}

async function sendAndLook<Answer>(services: Services, booking: Booking<Answer>) {
  let looks = LOOKS
  let notice: string | undefined
  const { answer } = await writeOnce<{ answer?: Answer }, { answer?: Answer }>(services, {
    what: `The ${booking.kind}`,
    async send() {
      try {
        return { answer: await booking.send() }
      } catch (failure) {
        if (!isNoAnswer(failure)) looks = LOOKS_AFTER_REFUSAL
        throw failure
      }
    },
    // When the browser repeats what took back or paid all that was left, the repeat is refused.
    checksRefusal: true,
    async check() {
      if (await reaches(booking, 1, looks)) return {}
      // The device's copy may lag, so this is no "not stored".
      throw new Error('Nothing has arrived')
    },
    tellStored: text => void (notice = text)
  })
  return { answer, notice }
}

/** For the screens where it would be entered again: tells of one that was under way when the page was closed. */
export async function tellOfInterrupted(services: Services, kind: Kind): Promise<void> {
  const mark = completionMark(services, kind)
  const interrupted = await mark.get()
  if (!interrupted) return
  const which = `${nameOf(services, kind, interrupted.total)} from ${services.displayFilters.dateTime(interrupted.time)}`
  tell(services, 'Message', `${which} got no answer. It may be stored: look before you enter it again.`)
  await mark.remove()
}

async function reaches(booking: Booking<unknown>, times: number, looks = LOOKS): Promise<boolean> {
  for (let look = 0; look < looks; look++) {
    if ((await booking.count().catch(() => 0)) >= times) return true
    await new Promise(resolve => setTimeout(resolve, LOOK_PAUSE_MS))
  }
  return false
}

/** A browser repeats a call by itself when its connection is reset. */
async function warnOfRepeat(services: Services, booking: Booking<unknown>): Promise<void> {
  if (!(await reaches(booking, 2))) return
  // The next customer may stand there by now.
  const which = nameOf(services, booking.kind, booking.total)
  tell(services, 'Stored twice', `${which} is in the books twice: the network has repeated it. Please tell the owner.`)
}

const nameOf = ({ displayFilters }: Services, kind: Kind, total: Completion['total']) =>
  `The ${kind} of ${typeof total === 'string' ? total : displayFilters.money(total)}`

const tell = ({ popups }: Services, title: string, text: string) =>
  void popups.show({ title, text, buttons: [{ text: 'Ok', isPositive: true }] })

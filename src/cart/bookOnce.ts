/**
 * Sends a return, a credit payment or a stock change. After a lost answer no cart tells whether it is booked,
 * so it is counted in the shop's books, before the call and after. A store server that does not know call keys
 * would also book a repeat by the browser: there it is counted after an answer too.
 */
import { textOfError } from '../common/screenKit/popupKit'
import { LostAnswer, tellOfRepeat, writeOnce } from '../common/writeOnce'
import type { Services } from '../core/services'
import type { Database } from '../platform/localDatabases'
import { readAtServer } from '../store-link/databases/presentData'
import { completionMark } from './completionMark'
import { wait } from '../core/wait'

/** How many bookings like this one the books hold. Rejects when they can't be read. */
export type Counter = (books: Database) => Promise<number>

export interface Booking<Answer> {
  kind: 'return' | 'payment' | 'stock change'
  /** An amount of money, or a quantity with the name of the goods. The messages name it. */
  amount: string
  send(): Promise<Answer>
  count: Counter
  doubt: Doubt
  /** What a person can do about a second booking: no call takes one back. */
  remedy: string
  /** Shows the receipt. */
  onStored(booked: Booked<Answer>): void
}

/** Outlives the screen, so that a second try looks for the first before it sends, whatever was changed since. */
export interface Doubt {
  unanswered: { amount: string; timesBooked(): Promise<number> }[]
}

/**
 * An earlier try is stored, or nobody can tell: `bookOnce` sees to that. Until then, what has changed in the books may
 * be its own work, and no other till's.
 */
export async function mayBeBooked({ unanswered }: Doubt): Promise<boolean> {
  const times = await Promise.all(unanswered.map(earlier => earlier.timesBooked().catch(() => 1)))
  return times.some(count => count > 0)
}

interface Booked<Answer> {
  /** Absent when it was lost. */
  answer?: Answer
  /** False: an earlier try is stored, which was not like this one. There is nothing to make a receipt of. */
  isAsSent: boolean
}

const LOOK_PAUSE_MS = 1000
/** The link that was reset may stay down for minutes. */
const MOST_LOOKS = 600

/** What it throws is fit for `handleError`. */
export const bookOnce = <Answer>(services: Services, booking: Booking<Answer>): Promise<void> =>
  services.GOBACK.stayFor(book(services, booking))

async function book<Answer>(services: Services, booking: Booking<Answer>): Promise<void> {
  const { amount, doubt, kind, remedy } = booking
  const mayBeRepeated = !services.storeLink.knowsCallKeys
  if (await endsWithEarlierTry(services, booking)) return

  const timesBooked = await countFromNow(services, booking.count)
  const which = `The ${kind} of ${amount}`
  const mark = completionMark(services, kind)
  await mark.set(which)
  try {
    await writeOnce<Booked<Answer>, Booked<Answer>>(services, {
      what: `The ${kind}`,
      send: async () => ({ answer: await booking.send(), isAsSent: true }),
      // What is not there may still be in the store server's hands, so this never says "not stored".
      check: async () => ((await timesBooked()) > 0 ? { isAsSent: true } : Promise.reject(new Error('Not there yet'))),
      onStored: booking.onStored
    })
  } catch (failure) {
    if (failure instanceof LostAnswer) doubt.unanswered.push({ amount, timesBooked })
    else if (mayBeRepeated && (await timesBooked().catch(() => 0)) > 0) throw refusalInDoubt(failure, kind)
    throw failure
  } finally {
    if (mayBeRepeated)
      void lookForRepeat(timesBooked).then(times => times && tellOfRepeat(services, which, times, remedy))
    await mark.remove()
  }
}

/** When the browser repeats what took back or paid all that was left, the repeat is refused. Another till's work looks the same. */
const refusalInDoubt = (refusal: unknown, kind: string) =>
  new Error(
    `${textOfError(refusal)}\nThe ${kind} may be stored: an equal one was booked just now. Look before you enter it again.`
  )

/** Nothing is sent while an earlier try can't be looked for. */
async function endsWithEarlierTry<Answer>(services: Services, booking: Booking<Answer>): Promise<boolean> {
  const { amount, count, doubt, kind } = booking
  const inDoubt = () => Promise.reject(new LostAnswer(`The ${kind}`, true))
  for (const earlier of doubt.unanswered) {
    if ((await earlier.timesBooked().catch(inDoubt)) < 1) continue
    const isAsSent = earlier.amount === amount && (await readAtServer(services, count).catch(inDoubt)) > 0
    booking.onStored({ isAsSent })
    services.popups.tell('Stored', `The ${kind} was stored at the first try. It was not sent again.`)
    return true
  }
  return false
}

/** What is there before the call is of another day or another till. */
async function countFromNow(services: Services, count: Counter): Promise<() => Promise<number>> {
  const replica = services.tendrikPouchSvc.getThisLocalPouchDB('maindb')
  const before = await readAtServer(services, count).catch(() => (replica ? count(replica) : 0))
  return async () => (await readAtServer(services, count)) - before
}

/** Gives how often it is booked, where that is more than once. Looks twice: the repeat may overtake the call. */
async function lookForRepeat(timesBooked: () => Promise<number>): Promise<number | undefined> {
  for (let looks = 0, seen = 0; looks < MOST_LOOKS && seen < 2; looks++) {
    const times = await timesBooked().catch(() => undefined)
    if (times && times > 1) return times
    if (times !== undefined) seen++
    await wait(LOOK_PAUSE_MS)
  }
}

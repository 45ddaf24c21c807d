/**
 * Slows down whoever guesses a password. The logins of one name from one machine wait for each other, and after a few
 * wrong ones a second each. They do so before they join the other calls: no till waits with them, and neither does the
 * right person at another machine.
 */
import { inTurn } from '../src/core/inTurn'
import { wait } from '../src/core/wait'
import type { CallRequest, CallRunner } from './callRunner'
import { Refusal } from './refusal'

const FREE_GUESSES = 5
const PAUSE_MS = 1000
/** Enough for every employee at every machine, and little to keep. */
const LOGINS_KEPT = 500

interface Guesses {
  wrong: number
  afterTheLast: ReturnType<typeof inTurn>
}

export function guardLogins(run: CallRunner): CallRunner {
  const known = new Map<string, Guesses>()

  return request => {
    const login = loginOf(request)
    if (login === undefined) return run(request)
    const guesses = known.get(login) ?? { wrong: 0, afterTheLast: inTurn() }
    known.set(login, guesses)
    if (known.size > LOGINS_KEPT) known.delete(known.keys().next().value!)

    return guesses.afterTheLast(async () => {
      if (guesses.wrong >= FREE_GUESSES) await wait(PAUSE_MS)
      try {
        const answer = await run(request)
        guesses.wrong = 0
        return answer
      } catch (error) {
        if (error instanceof Refusal && error.status === 401) guesses.wrong++
        throw error
      }
    })
  }
}

function loginOf({ call, caller, input }: CallRequest): string | undefined {
  const { username } = input as { username?: unknown }
  return call.noLogin && typeof username === 'string' ? JSON.stringify([username.toLowerCase(), caller]) : undefined
}

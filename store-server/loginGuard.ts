/**
 * Slows down whoever guesses a password. After a few wrong ones each further login of that name waits a second, one
 * after another, and before it joins the other calls: no till waits with it.
 */
import { inTurn } from '../src/core/inTurn'
import { wait } from '../src/core/wait'
import type { CallRequest, CallRunner } from './callRunner'
import { Refusal } from './refusal'

const FREE_GUESSES = 5
const PAUSE_MS = 1000
/** Of names that were typed wrong last. Enough for every employee, and little to keep. */
const NAMES_KEPT = 200

interface Guesses {
  wrong: number
  afterTheLast: ReturnType<typeof inTurn>
}

export function guardLogins(run: CallRunner): CallRunner {
  const guessed = new Map<string, Guesses>()

  return async request => {
    const name = nameOfLogin(request)
    if (name === undefined) return run(request)
    const guesses = guessed.get(name) ?? { wrong: 0, afterTheLast: inTurn() }
    if (guesses.wrong >= FREE_GUESSES) await guesses.afterTheLast(() => wait(PAUSE_MS))
    try {
      const answer = await run(request)
      guessed.delete(name)
      return answer
    } catch (error) {
      if (error instanceof Refusal && error.status === 401) {
        guesses.wrong++
        guessed.set(name, guesses)
        if (guessed.size > NAMES_KEPT) guessed.delete(guessed.keys().next().value!)
      }
      throw error
    }
  }
}

function nameOfLogin({ call, input }: CallRequest): string | undefined {
  const { username } = input as { username?: unknown }
  return call.noLogin && typeof username === 'string' ? username.toLowerCase() : undefined
}

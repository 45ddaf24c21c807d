/**
 * Slows down whoever guesses a password. The logins of one name from one machine wait for each other, and after a few
 * wrong ones a second each. No till waits with them, and neither does the right person at another machine.
 */
import { inTurn } from '../src/core/inTurn'
import { wait } from '../src/core/wait'
import type { CallRunner } from './callRunner'
import { restCalls } from './modules'
import { authenticate, employeeNamed } from './people/authenticate'
import { readInput } from './readInput'
import { refuse, Refusal } from './refusal'
import type { Shop } from './shop'

const [LOGIN] = restCalls.get('login/loginRestApi')!
const FREE_GUESSES = 5
const PAUSE_MS = 1000
/** Enough for every employee at every machine, and little to keep. */
const LOGINS_KEPT = 500

interface Guesses {
  wrong: number
  /** How many came. A request itself would keep its password in memory. */
  count: number
  afterTheLast: ReturnType<typeof inTurn>
}

export function guardLogins({ databases }: Pick<Shop, 'databases'>, run: CallRunner): CallRunner {
  const known = new Map<string, Guesses>()
  const afterTheLastCheck = inTurn()

  function guessesOf(name: string, machine?: string): Guesses {
    const key = `${name} ${machine}`
    const guesses = known.get(key) ?? { wrong: 0, count: 0, afterTheLast: inTurn() }
    known.delete(key)
    known.set(key, guesses)
    if (known.size > LOGINS_KEPT) known.delete(known.keys().next().value!)
    return guesses
  }

  return async request => {
    if (request.call !== LOGIN) return run(request)
    const { username, password } = readInput(LOGIN.input, request.input) as { username: string; password: string }
    const stores = { users: databases.stage('_users'), secrets: databases.stage('secrets') }
    const user = await employeeNamed(stores, username)
    // Nobody gets in by such a name. If they were kept, a flood of them would wipe out the guesses.
    if (!user) return run(request)

    const guesses = guessesOf(user.name, request.machine)
    const place = ++guesses.count
    return guesses.afterTheLast(async () => {
      if (guesses.wrong >= FREE_GUESSES) {
        // A person logs in once at a time. Behind a burst of guesses he would wait for minutes.
        if (guesses.count !== place) refuse('Too many wrong passwords. Wait a moment, then try again.', 429)
        await wait(PAUSE_MS)
      }
      try {
        // The login checks it again in its turn. All tills would wait while it did so for each guess.
        await afterTheLastCheck(() => authenticate(stores, username, password))
        guesses.wrong = 0
      } catch (error) {
        if (error instanceof Refusal) guesses.wrong++
        throw error
      }
      return run(request)
    })
  }
}

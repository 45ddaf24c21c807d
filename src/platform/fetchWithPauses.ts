/** For the handle of a database that is asked for changes now and then, instead of being waited for. */
import { wait } from '../core/wait'

/** A changed setting or employee is to reach every device within a second. */
const PAUSE_MS = 600

export async function fetchWithPauses(address: string | Request, options?: RequestInit): Promise<Response> {
  const question = new URL(address instanceof Request ? address.url : address)
  if (question.searchParams.get('feed') === 'longpoll') {
    question.searchParams.delete('feed')
    await wait(PAUSE_MS)
  }
  return fetch(question, options)
}

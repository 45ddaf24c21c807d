/**
 * For the handle of a database that seldom changes. A request for changes usually stays open until there are some. This
 * one is answered at once, and the next comes after a pause, so that no connection is kept busy.
 */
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

/** What a bad network does to one call of a REST client. */
import { vi } from 'vitest'
import { NO_ANSWER } from '../../src/common/restClient'
import type { Services } from '../../src/core/services'

type Send = () => Promise<unknown>

const lose = () => Promise.reject(NO_ANSWER)

const FAULTS = {
  'the request is lost': lose,
  'the answer is lost': (send: Send) => send().then(lose),
  'the browser sends it twice': (send: Send) => send().then(send),
  'the answer is slow': (send: Send) => send()
}

export type NetworkFault = keyof typeof FAULTS

/** From now on nothing reaches the device's copy of the shop. */
export function holdReplica({ tendrikPouchSvc }: Services): void {
  vi.spyOn(tendrikPouchSvc.getThisLocalPouchDB('maindb')!, 'bulkDocs').mockReturnValue(new Promise(() => {}) as never)
}

/** The shop's own database gives no document, until the function that is returned is called. */
export function cutOffBooks({ tendrikPouchSvc }: Services): () => void {
  const books = tendrikPouchSvc.getThisRemotePouchDB('maindb')!
  const reads = (['get', 'allDocs'] as const).map(way => vi.spyOn(books, way).mockRejectedValue(new Error('No link')))
  return () => reads.forEach(read => read.mockRestore())
}

/** The next call of that name meets the fault. */
export function strikeCall<Client extends object>(
  client: Client,
  call: keyof Client & string,
  fault: NetworkFault
): void {
  const calls = client as Record<string, (sent: unknown) => Promise<unknown>>
  const send = calls[call]
  vi.spyOn(calls, call).mockImplementationOnce(sent => FAULTS[fault](() => send(sent)))
}

/** What a bad network does to one call of a REST client. */
import { vi } from 'vitest'
import { NO_ANSWER } from '../../src/common/restClient'

type Send = () => Promise<unknown>

const lose = () => Promise.reject(NO_ANSWER)

const FAULTS = {
  'the request is lost': lose,
  'the answer is lost': (send: Send) => send().then(lose),
  'the browser sends it twice': (send: Send) => send().then(send)
}

export type NetworkFault = keyof typeof FAULTS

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

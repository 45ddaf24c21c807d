/** A queue for each server, so that one which no longer answers holds up nobody else's calls. */
import type { Services } from '../../core/services'
import { watchForSilence } from './watchForSilence'

export interface ServerQueues {
  /** Resolves when it is the call's turn. */
  enter(address: URL): Promise<Turn>
}

export interface Turn {
  /** Aborted when the server has fallen silent, or its shop was left: the calls that wait for it then end too. */
  silence: AbortSignal
  end(): void
}

interface Call {
  address: string
  start(): void
}

interface Queue {
  /** The first one is running. */
  calls: Call[]
  silence: AbortController
}

/** More than a screen has reason to ask at once. */
const USUAL_LENGTH = 10

export function serverQueues(services: Services): ServerQueues {
  const { loggerSvc } = services
  const queues = new Map<string, Queue>()

  function queueOf(origin: string): Queue {
    const queue = queues.get(origin) ?? { calls: [], silence: new AbortController() }
    queues.set(origin, queue)
    return queue
  }

  function startFirst({ calls: [call] }: Queue): void {
    if (!call) return
    const running = [...queues.values()].filter(({ calls }) => calls.length > 0).length
    if (running > 1) loggerSvc.error(`Parallel calls , request count : ${running} Api: ${call.address}`)
    call.start()
  }

  function warnOfLength({ calls }: Queue): void {
    loggerSvc.error('Something bad buffer size increased.')
    loggerSvc.error(calls.map(({ address }) => `${address} , `).join(''))
  }

  function begin(origin: string, queue: Queue): Turn {
    const { life } = services.storeLink
    const drop = () => {
      queues.delete(origin)
      queue.silence.abort()
    }
    const endWatch = watchForSilence(services, origin, drop)
    // Who chooses a shop, be it the same one again, waits for no call of the last choice.
    life?.addEventListener('abort', drop)
    return {
      silence: queue.silence.signal,
      end() {
        endWatch()
        life?.removeEventListener('abort', drop)
        queue.calls.shift()
        startFirst(queue)
      }
    }
  }

  return {
    enter({ origin, href }) {
      const queue = queueOf(origin)
      return new Promise(resolve => {
        queue.calls.push({ address: href, start: () => resolve(begin(origin, queue)) })
        if (queue.calls.length === 1) startFirst(queue)
        if (queue.calls.length > USUAL_LENGTH) warnOfLength(queue)
      })
    }
  }
}

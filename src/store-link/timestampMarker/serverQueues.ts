/** A queue for each server, so that one which no longer answers holds up nobody else's calls. */
import type { Logger } from '../../common/logging/logLevels'

export interface ServerQueues {
  /** Resolves when it is the call's turn, with the function that ends the turn. */
  enter(address: URL): Promise<() => void>
}

interface Call {
  address: string
  start(): void
}

/** More than a screen has reason to ask at once. */
const USUAL_LENGTH = 10

export function serverQueues(logger: Pick<Logger, 'error'>): ServerQueues {
  /** The first call of each queue is the one that runs. */
  const queues = new Map<string, Call[]>()

  function startFirst([call]: Call[]): void {
    if (!call) return
    const running = [...queues.values()].filter(({ length }) => length > 0).length
    if (running > 1) logger.error(`Parallel calls , request count : ${running} Api: ${call.address}`)
    call.start()
  }

  function warnOfLength(queue: Call[]): void {
    logger.error('Something bad buffer size increased.')
    logger.error(queue.map(({ address }) => `${address} , `).join(''))
  }

  return {
    enter({ origin, href }) {
      const queue = queues.get(origin) ?? []
      queues.set(origin, queue)
      const leave = () => {
        queue.shift()
        startFirst(queue)
      }
      return new Promise(resolve => {
        queue.push({ address: href, start: () => resolve(leave) })
        if (queue.length === 1) startFirst(queue)
        if (queue.length > USUAL_LENGTH) warnOfLength(queue)
      })
    }
  }
}

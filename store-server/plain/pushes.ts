/** The Socket.IO messages that a store server sends. */
import type { z } from 'zod'
import type { Push } from '../pushes'
import type { TellBreach } from '.'

const promisedPushes: Record<string, z.ZodType> = {}

export const plainPush =
  (push: Push, tell: TellBreach): Push =>
  (message, payload) => {
    const promised = promisedPushes[message]
    if (!promised) return tell(`No store server need send "${message}".`)
    push(message, promised.parse(JSON.parse(JSON.stringify(payload))))
  }

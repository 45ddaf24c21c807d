/**
 * The reactions to what a server pushes, kept on its newest link only: another shop's link
 * takes them over, and a link that merely reconnects doesn't get them twice.
 */
import type { Socket } from '../../platform/socketClient'

/** Message → what it sets off. The payload is the server's, so its type is only a promise. */
export type LinkHandlers = Record<string, (payload: never) => void>

/** Gives the function that moves the handlers to a link. */
export function movingHandlers(handlers: LinkHandlers): (link: Socket) => void {
  let current: Socket | undefined
  return link => {
    if (link === current) return
    for (const [message, handler] of Object.entries(handlers)) {
      const handle = handler as (payload: unknown) => void
      current?.off(message, handle)
      link.on(message, handle)
    }
    current = link
  }
}

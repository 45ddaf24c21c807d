/**
 * Of a sale that several tills can have open. A till names the version that it shows: from an older one it may add
 * something, but change nothing that it has not seen.
 */
import { CHANGED_MEANWHILE, refuse } from '../../refusal'
import type { CallContext } from '../../restCalls'
import type { OpenSale } from './openSale'

export interface SaleVersion {
  /** A time, so that no other sale has ever had it. */
  number: number
  /** The carts that have made it. */
  by: string
  /** The last version that was made by others. */
  since: number
}

export const nextVersion = (last: SaleVersion | undefined, by: string): SaleVersion => ({
  number: Math.max(Date.now(), (last?.number ?? 0) + 1),
  by,
  since: last?.by === by ? last.since : (last?.number ?? 0)
})

export function checkShown({ session, shownVersion }: CallContext, { version }: OpenSale): void {
  if (!version || !shownVersion || shownVersion === version.number) return
  // Whoever presses quickly has not got the answer to his last press yet.
  if (version.by === session.cartsId && shownVersion >= version.since) return
  refuse('This bill was changed on another device meanwhile. Nothing was done.', CHANGED_MEANWHILE)
}

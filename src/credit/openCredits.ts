import type { StoredPayment, TransDoc } from '../transactions/documents/transDoc'
import type { CreditSide } from './creditSides'

/** A transaction of which something is still due, whatever side it is of. */
export interface OpenCredit {
  transaction: TransDoc
  personId: number
  /** In ms. */
  time: number
  total: number
  due: number
}

/** A sum of amounts that should be 0 can be wrong by a tiny fraction of a coin. Below this value it counts as 0. */
const SETTLED_BELOW = 1e-9

type Names = Record<string, unknown>

/**
 * In the order of time. A return lowers the credit of its own transaction. If it gives back more than that, the rest
 * changes nothing.
 */
export function openCredits(pending: TransDoc[], returns: TransDoc[], side: CreditSide): OpenCredit[] {
  const givenBack = creditGivenBack(returns, side)
  const open = pending.flatMap(transaction => {
    const stored = transaction as unknown as Names
    const header = stored[side.header] as Names
    const personId = Number(header[side.personId])
    const due = Number(header.pending_amount) - (givenBack.get(`${personId}-${Number(stored[side.id])}`) ?? 0)
    if (!personId || due < SETTLED_BELOW) return []
    return { transaction, personId, time: Number(header[side.time]), total: Number(header.total), due }
  })
  return open.sort((one, other) => one.time - other.time)
}

/** By the person and the number of the transaction returned against. */
function creditGivenBack(returns: TransDoc[], { personId, credit }: CreditSide): Map<string, number> {
  const amounts = new Map<string, number>()
  for (const { info, payments } of returns as unknown as { info: Names; payments: StoredPayment[] }[]) {
    const key = `${Number(info[personId])}-${Number(info.parentId)}`
    const onCredit = payments.filter(({ payment_type }) => payment_type === credit)
    amounts.set(
      key,
      onCredit.reduce((sum, { payment_amount }) => sum + Number(payment_amount), amounts.get(key) ?? 0)
    )
  }
  return amounts
}

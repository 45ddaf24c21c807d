import { billOf, type Bill } from '../transactions/documents/bill'
import type { TransDoc } from '../transactions/documents/transDoc'
import { openCredit } from '../transactions/money/settlement'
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

/**
 * In the order of time. A return lowers the credit of its own transaction. If it gives back more than that, the rest
 * changes nothing.
 */
export function openCredits(pending: TransDoc[], returns: TransDoc[], side: CreditSide): OpenCredit[] {
  const returnsOf = new Map<number | undefined, Bill[]>()
  for (const one of returns.map(billOf)) {
    const { parentId } = one.header
    returnsOf.set(parentId, [...(returnsOf.get(parentId) ?? []), one])
  }
  const open = pending.map(billOf).flatMap(({ doc: transaction, id, header, payments, time }) => {
    const personId = Number(header[side.personId])
    const due = openCredit({ header, payments, returns: returnsOf.get(id) ?? [] }, side)
    return personId && due ? { transaction, personId, time, total: Number(header.total), due } : []
  })
  return open.sort((one, other) => one.time - other.time)
}

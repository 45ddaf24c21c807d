import { z } from 'zod'
import * as field from '../fields'
import { TABLE_RIGHTS } from '../people/permissions'
import { refuse } from '../refusal'
import { dropOrder } from '../restaurant/kots'
import { refuseReserved } from '../restaurant/reservations'
import { findTable, newTable, orderIfOpen, orderRequest, tableNumber } from '../restaurant/tables'
import { refusedCall, restCall, type RestCalls } from '../restCalls'

const LONGEST_NUMBER = 10

export const tables: RestCalls = {
  'tables/createTableRestApi': restCall({
    verb: 'post',
    right: TABLE_RIGHTS,
    input: z.object({ table_no: tableNumber, desc: field.optionalText }),
    async answer({ maindb }, { table_no, desc }) {
      if (Number(table_no) === 0) refuse('Enter Table No Greater Than Zero')
      if (table_no.length > LONGEST_NUMBER) refuse(`A table number has at most ${LONGEST_NUMBER} characters.`)
      const table = newTable(table_no, desc)
      if (await maindb.get(table._id)) return { status: 'exists' }
      maindb.put(table)
      return { status: 'created' }
    }
  }),

  'tables/deleteTableApiRestApi': restCall({
    verb: 'post',
    right: TABLE_RIGHTS,
    input: z.object({ table_no: tableNumber }),
    async answer(context, { table_no }) {
      const table = await findTable(context, table_no)
      if (table.mergeWith || table.mergeTables) refuse("You can't delete merged Table.")
      if (table.orders.length) refuse('This table has pending orders ,table cannot be deleted')
      // The guests would come, and no order could be taken for them.
      await refuseReserved(context, { start: Date.now(), end: Infinity }, table_no)
      context.maindb.remove(table._id)
      return { status: 'deleted' }
    }
  }),

  /** Another device may have sent a KOT since the caller saw none, or taken money for the bill: such an order stays. */
  'tables/deletePresentOrderApiRestApi': restCall({
    verb: 'get',
    right: TABLE_RIGHTS,
    input: orderRequest,
    async answer(context, key) {
      const placed = await orderIfOpen(context, key)
      if (placed && !placed.order.Kots.length && !placed.order.payments) await dropOrder(context, placed)
    }
  }),

  'tables/changeTable': refusedCall('put', 'This server can’t move an order to another table.'),
  'tables/mergeTables': refusedCall('put', 'This server can’t merge tables.')
}

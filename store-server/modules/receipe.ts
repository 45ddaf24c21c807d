/** Bills of materials, production plans, and stock that is lost or comes back. */
import { z } from 'zod'
import { saveBill } from '../production/bills'
import { bookPick, countableItem } from '../production/kitchenStock'
import { approvePlan, deletePlan, revertPlan, storePlan } from '../production/plans'
import { planId, sentBill, sentPlan, sentStockEntry } from '../production/productionInput'
import { refuse } from '../refusal'
import { restCall, type RestCalls } from '../restCalls'

const right = 'items.update'
const DONE = { message: 'Success' }

export const receipe: RestCalls = {
  'receipe/saveBOM': restCall({
    verb: 'put',
    right,
    input: sentBill,
    answer: ({ maindb }, bill) => saveBill(maindb, bill).then(() => DONE)
  }),

  'receipe/stockEntry': restCall({
    verb: 'put',
    right,
    input: sentStockEntry,
    async answer(context, { items, bDecrement: isOut }) {
      if (!items.length) refuse('Please choose an item.')
      for (const pick of items) {
        const item = await countableItem(context.maindb, `item_${pick.item_id}`, pick.unitId)
        await bookPick(context, item, pick, { isOut, comment: isOut ? 'Wastage' : 'Add Back' })
      }
      return DONE
    }
  }),

  'receipe/updateProductionPlan': restCall({
    verb: 'put',
    right,
    input: sentPlan,
    answer: (context, plan) => storePlan(context, { ...plan, status: 'create' }).then(() => DONE)
  }),

  'receipe/approveProductionPlan': restCall({
    verb: 'put',
    right,
    input: sentPlan,
    answer: (context, plan) => (plan.status === 'approved' ? approvePlan : revertPlan)(context, plan).then(() => DONE)
  }),

  'receipe/deleteProductionPlan': restCall({
    verb: 'delete',
    right,
    input: z.object({ _id: planId }),
    answer: ({ maindb }, { _id }) => deletePlan(maindb, _id).then(() => DONE)
  })
}

import { z } from 'zod'
import { checkPeriod } from '../crm/crmInput'
import * as field from '../fields'
import { restCall, type RestCalls } from '../restCalls'

const pointRule = z
  .object({ min: field.money, max: field.money, points: field.quantity })
  .refine(({ min, max }) => min <= max, 'A rule ends before it begins.')

/** The rules are only kept: sales earn no points here. */
export const loyalty: RestCalls = {
  'loyalty/save': restCall({
    verb: 'post',
    right: 'crm.view',
    // Stored in ms: clients read the dates as whole numbers.
    input: z.object({
      startDate: field.optional(field.time),
      endDate: field.optional(field.time),
      pointRuleArray: field.orElse(z.array(pointRule), [])
    }),
    answer({ maindb }, programme) {
      checkPeriod(programme.startDate, programme.endDate)
      maindb.put({ ...programme, _id: 'loyalty' })
      return { _id: 'loyalty' }
    }
  })
}

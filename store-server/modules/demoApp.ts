/*
 * Answers the calls that fill a shop with invented data and that empty it again, both under the
 * right to reset. The reset leaves the work to `replaceData` and names the backup it returns. The
 * creator checks the amounts, then the right to hire, and only then writes.
 */
import { z } from 'zod'
import * as field from '../fields'
import { replaceData } from '../replaceData'
import { refusedCall, restCall, type RestCalls } from '../restCalls'
import { createData } from '../seeding/createData'
import { checkMayHire } from './employees'

/** More would keep every other call waiting for minutes. */
const MOST_RECORDS = 100_000

/**
 * An amount that is left out counts as 0, so a caller may ask for items alone. One that is too
 * large, such as 1e9, is refused and not cut down.
 */
const count = field.orElse(
  field.wholeNumber(0, MOST_RECORDS, `Numbers must be whole and from 0 to ${MOST_RECORDS}.`),
  0
)

export const demoApp: RestCalls = {
  'demoApp/resetTendrikDbs': restCall({
    verb: 'post',
    right: 'backUpAndRestore.reset',
    answer: async context => ({
      message: `All data deleted. It is kept in the backup ${await replaceData(context)}.`
    })
  }),

  'demoApp/runDataCreator': restCall({
    verb: 'post',
    right: 'backUpAndRestore.reset',
    input: z.object({ items: count, customers: count, suppliers: count, employees: count }),
    async answer(context, amounts) {
      // The caller is told their passwords, and in a new shop the first of them is a manager.
      if (amounts.employees) checkMayHire(context, 'managerProfile')
      // Comes after the check above, so a refused caller leaves no half-made data behind.
      const logins = await createData(context.shop, amounts)
      const named = logins.length ? `. New logins, each with its name as the password: ${logins.join(', ')}` : ''
      return { message: `Data created${named}` }
    }
  }),

  'demoApp/runTaxnsMaker': refusedCall('post', 'This server cannot invent sales and purchases.'),
  'demoApp/runTimeMachine': refusedCall('post', 'This server has no time machine.')
}

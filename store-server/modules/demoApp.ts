import { z } from 'zod'
import { writeBackup } from '../backups'
import * as field from '../fields'
import { ADMIN_NAME } from '../people/employees'
import { removePassword } from '../people/passwords'
import { refusedCall, restCall, type CallContext, type RestCalls } from '../restCalls'
import { createData } from '../seeding/createData'
import { emptyShop } from '../seeding/fillShop'
import { endOtherSessions } from '../sessions'

/** More would keep every other call waiting for minutes. */
const MOST_RECORDS = 100_000

const count = field.orElse(
  field.wholeNumber(0, MOST_RECORDS, `Numbers must be whole and from 0 to ${MOST_RECORDS}.`),
  0
)

export const demoApp: RestCalls = {
  'demoApp/resetTendrikDbs': restCall({ verb: 'post', right: 'backUpAndRestore.reset', answer: resetShop }),

  'demoApp/runDataCreator': restCall({
    verb: 'post',
    right: 'backUpAndRestore.reset',
    input: z.object({ items: count, customers: count, suppliers: count, employees: count }),
    async answer({ shop }, amounts) {
      await createData(shop, amounts)
      return { message: 'Data created' }
    }
  }),

  'demoApp/runTaxnsMaker': refusedCall('post', 'This server cannot invent sales and purchases.'),
  'demoApp/runTimeMachine': refusedCall('post', 'This server has no time machine.')
}

/** Back to an empty shop. The administrator keeps the password, so that somebody can still log in. */
async function resetShop(context: CallContext): Promise<{ message: string }> {
  const { shop, secrets } = context
  const backup = await writeBackup(shop, 'beforeReset')
  const formerUsers = await shop.databases.replicated._users.allDocs()
  for (const { id } of formerUsers.rows) {
    const name = id.slice(id.indexOf(':') + 1)
    if (name !== ADMIN_NAME) removePassword(secrets, name)
  }
  await shop.databases.replaceAll(emptyShop(shop))
  await endOtherSessions(context)
  return { message: `All data deleted. It is kept in the backup ${backup}.` }
}

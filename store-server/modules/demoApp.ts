import type { Amounts } from '../demoData'
import { ADMIN_NAME } from '../people/employees'
import { removePassword } from '../people/passwords'
import { refuse } from '../refusal'
import { refusedCall, type CallContext, type RestCalls } from '../restCalls'
import { createData } from '../seeding/createData'
import { fillShop } from '../seeding/fillShop'

const COUNTED = ['items', 'customers', 'suppliers', 'employees'] as const

/** More would keep every other call waiting for minutes. */
const MOST_RECORDS = 100_000

export const demoApp: RestCalls = {
  'demoApp/resetTendrikDbs': { verb: 'post', right: 'backUpAndRestore.reset', answer: resetShop },

  'demoApp/runDataCreator': {
    verb: 'post',
    right: 'backUpAndRestore.reset',
    async answer({ shop }, sent: Partial<Record<keyof Amounts, unknown>>) {
      const counts = Object.fromEntries(COUNTED.map(name => [name, checkedCount(sent[name])])) as unknown as Amounts
      await createData(shop, counts)
      return { message: 'Data created' }
    }
  },

  'demoApp/runTaxnsMaker': refusedCall('post', 'This server cannot invent sales and purchases.'),
  'demoApp/runTimeMachine': refusedCall('post', 'This server has no time machine.')
}

/** Back to an empty shop. The administrator keeps the password, so that somebody can still log in. */
async function resetShop({ shop, secrets }: CallContext): Promise<{ message: string }> {
  const formerUsers = await shop.databases.replicated._users.allDocs()
  for (const { id } of formerUsers.rows) {
    const name = id.slice(id.indexOf(':') + 1)
    if (name !== ADMIN_NAME) removePassword(secrets, name)
  }
  await shop.databases.clear()
  await fillShop(shop.databases, shop)
  shop.sessions.clearStates()
  return { message: 'All data deleted' }
}

function checkedCount(value: unknown = 0): number {
  const count = Number(value)
  const isValid = Number.isInteger(count) && count >= 0 && count <= MOST_RECORDS
  return isValid ? count : refuse(`Numbers must be whole and from 0 to ${MOST_RECORDS}.`)
}

import type { Databases } from '../databases'
import type { Amounts } from '../demoData'
import type { Shop } from '../shop'
import { writeDocuments, writeMissing } from './fillShop'

/** Adds generated items and people to whatever the shop has. */
export async function createData({ databases, appType }: Shop, amounts: Amounts): Promise<void> {
  const [{ generate }, { masterData }] = await Promise.all([import('../demoData'), import('../demoData/masterData')])
  await writeMissing(databases, 'maindb', masterData)
  const after = await presentAmounts(databases)
  for await (const batch of generate(amounts, { after, appType })) await writeDocuments(databases, batch)
}

async function presentAmounts(databases: Databases): Promise<Amounts> {
  const maindb = databases.stage('maindb')
  const { rows: users } = await databases.replicated._users.allDocs()
  return {
    items: (await maindb.nextNumber('item')) - 1,
    suppliers: (await maindb.nextNumber('supplier')) - 1,
    purchases: (await maindb.nextNumber('receiving')) - 1,
    customers: (await maindb.list('customer')).length,
    // Generated employees have their number in their name.
    employees: Math.max(users.length, ...users.map(({ id }) => Number(/\d*$/.exec(id)![0])))
  }
}

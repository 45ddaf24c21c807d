import type { Databases } from '../databases'
import type { EmployeeDocument } from '../documents'
import type { Amounts } from '../demoData'
import type { Shop } from '../shop'
import { writeDocuments, writeMissing } from './fillShop'

/** Adds generated items and people to whatever the shop has. Gives the new logins; their names are their passwords. */
export async function createData({ databases, appType }: Shop, amounts: Amounts): Promise<string[]> {
  const [{ generate }, { masterData }] = await Promise.all([import('../demoData'), import('../demoData/masterData')])
  await writeMissing(databases, 'maindb', masterData)
  const after = await presentAmounts(databases)
  const users = databases.stage('_users')
  const logins: string[] = []
  for await (const { _users = [], ...others } of generate(amounts, { after, appType })) {
    const isThere = await Promise.all(_users.map(({ _id }) => users.get(_id)))
    const added = (_users as EmployeeDocument[]).filter((_employee, place) => !isThere[place])
    await writeDocuments(databases, { ...others, _users: added })
    logins.push(...added.map(({ name }) => name))
  }
  return logins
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

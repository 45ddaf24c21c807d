/** For each start, and for data that comes from a backup: what a newer version of this program brings to a shop. */
import type { AppType } from '../appTypes'
import type { Databases } from '../databases'
import type { EmployeeDocument } from '../documents'
import { isSameContent } from '../documentStore'
import { profileNames, profilePermissions } from '../people/permissions'
import { SETTINGS_ID, type SettingsDocument } from '../settings/defaultSettings'
import { todaysSettings } from '../settings/todaysSettings'
import { updateProgramDocuments } from './fillShop'
import { moveToOrders } from './moveToOrders'

export async function updateShop(databases: Databases, appType: AppType): Promise<void> {
  await updateProgramDocuments(databases)
  await updateSettings(databases, appType)
  await updateRights(databases, appType)
  await moveToOrders(databases)
}

async function updateSettings(databases: Databases, appType: AppType): Promise<void> {
  const stored = await databases.stage('coredb').get<SettingsDocument>(SETTINGS_ID)
  const today = stored && todaysSettings(stored, appType)
  if (today && !isSameContent(today, stored)) await databases.write('coredb', [today])
}

/** Employees carry their rights with them. Those of a named profile are the program's. */
async function updateRights(databases: Databases, appType: AppType): Promise<void> {
  const { rows } = await databases.replicated._users.allDocs<EmployeeDocument>({ include_docs: true })
  const outdated = rows.flatMap(({ doc }) => {
    if (!doc?.profile || !profileNames(appType).includes(doc.profile)) return []
    const roles = [JSON.stringify(profilePermissions(appType, doc.profile))]
    return roles[0] === doc.roles[0] ? [] : { ...doc, roles }
  })
  await databases.write('_users', outdated)
}

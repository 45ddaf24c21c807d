import { userTypeOf, type AppType } from '../appTypes'
import type { EmployeeDocument, PermissionMap } from '../documents'
import { profilePermissions } from './permissions'

export const ADMIN_NAME = 'admin'
export const ADMIN_PROFILE = 'adminProfile'

export const employeeId = (name: string) => `org.couchdb.user:${name}`

/** The shop's own account. Where shops of several kinds share their users, each has one with its app type behind. */
export const isOwnAccount = (name: string, appType: AppType) =>
  name === ADMIN_NAME || name === `${ADMIN_NAME}_${userTypeOf(appType)}`

/** An employee with the permissions of the named profile. */
export function employeeWithProfile(
  person: Partial<EmployeeDocument> & { name: string; first_name: string; last_name: string; profile: string },
  appType: AppType
): EmployeeDocument {
  return {
    type: 'user',
    person_id: '',
    ...person,
    _id: employeeId(person.name),
    roles: [JSON.stringify(profilePermissions(appType, person.profile))],
    APP_TYPE: userTypeOf(appType)
  }
}

/** `roles[0]` holds the permission map as text. */
export function permissionsOf(employee: EmployeeDocument): PermissionMap {
  return JSON.parse(employee.roles[0] ?? '{}') as PermissionMap
}

import type { AppType } from '../appTypes'
import type { EmployeeDocument, PermissionMap } from '../documents'
import { asText } from '../input'
import { ADMIN_PROFILE, employeeId, isAdministrator } from '../people/employees'
import { passwordDocument, removePassword } from '../people/passwords'
import { profileNames, profilePermissions } from '../people/permissions'
import { refuse } from '../refusal'
import type { CallContext, RestCalls } from '../restCalls'

/** An employee as the form sends it: the permission map as an object, in a list or alone, and perhaps a password. */
type SentEmployee = Partial<Omit<EmployeeDocument, 'roles'>> & { roles?: unknown; password_again?: string }

const SHORTEST_NAME = 4
const SHORTEST_PASSWORD = 4

export const employees: RestCalls = {
  'employees/': [
    {
      verb: 'post',
      right: 'employees.create',
      async answer(context, sent: SentEmployee) {
        const name = checkedName(sent.name)
        if (await context.users.get(employeeId(name))) refuse(`There is already an employee "${name}".`)
        if (!sent.password) refuse('A new employee needs a password.')
        await storeEmployee(context, { ...sent, name })
        return { ok: true }
      }
    },
    {
      verb: 'put',
      right: 'employees.update',
      async answer(context, sent: SentEmployee) {
        const stored = await storedEmployee(context)
        if (isAdministrator(stored.name) && sent.profile !== ADMIN_PROFILE) refuse('Admin Role cannot be changed.')
        await storeEmployee(context, { ...stored, ...sent, name: stored.name })
        return { ok: true }
      }
    },
    {
      verb: 'delete',
      right: 'employees.delete',
      async answer(context) {
        const { name, _id } = await storedEmployee(context)
        if (isAdministrator(name)) refuse('The administrator cannot be deleted.')
        context.users.remove(_id)
        removePassword(context.secrets, name)
        return { message: `Deleted employee ${name}` }
      }
    }
  ]
}

function checkedName(name: unknown): string {
  const login = asText(name).trim().toLowerCase()
  return login.length >= SHORTEST_NAME ? login : refuse(`A user name has at least ${SHORTEST_NAME} characters.`)
}

async function storedEmployee({ users, subject }: CallContext): Promise<EmployeeDocument> {
  return (await users.get<EmployeeDocument>(employeeId(subject))) ?? refuse(`There is no employee "${subject}".`, 404)
}

async function storeEmployee(context: CallContext, sent: SentEmployee & { name: string }): Promise<void> {
  const { password, password_again: _again, ...employee } = sent
  if (!employee.first_name) refuse('An employee needs a first name.')
  if (password) await storePassword(context, employee.name, password)
  context.users.put({
    ...employee,
    _id: employeeId(employee.name),
    type: 'user',
    APP_TYPE: context.shop.appType,
    profile: employee.profile ?? '',
    roles: [JSON.stringify(permissionMap(context.shop.appType, employee))]
  } as EmployeeDocument)
}

async function storePassword({ secrets }: CallContext, name: string, password: string): Promise<void> {
  if (password.length < SHORTEST_PASSWORD) refuse(`A password has at least ${SHORTEST_PASSWORD} characters.`)
  secrets.put(await passwordDocument(name, password))
}

/** A named profile brings its own permissions; the ones sent along are those of the form. */
function permissionMap(appType: AppType, { profile, roles }: SentEmployee): PermissionMap {
  if (profile)
    return profileNames(appType).includes(profile)
      ? profilePermissions(appType, profile)
      : refuse(`There is no profile "${profile}".`)
  const [map] = [roles].flat()
  return map && typeof map === 'object' ? (map as PermissionMap) : refuse('The permissions are missing.')
}

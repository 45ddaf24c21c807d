/*
 * Creates, changes and deletes the employees of a shop. The public part of an employee is a
 * document among the users, with the permissions as JSON text in `roles`; the password goes to a
 * separate store of secrets. Creating and changing both end in `storeEmployee`, which does the
 * checks on the new state, while the calls themselves check the stored state first. Deleting also
 * has to settle the carts and sessions of the person, in a fixed order.
 */
import { z } from 'zod'
import { userTypeOf, type AppType } from '../appTypes'
import type { EmployeeDocument, PermissionMap } from '../documents'
import * as field from '../fields'
import { begunBy, dropCarts } from '../openCarts'
import { ADMIN_PROFILE, employeeId, isOwnAccount, permissionsOf } from '../people/employees'
import { passwordDocument, removePassword } from '../people/passwords'
import { profileNames, profilePermissions, rightsBeyond, withTrueMenu } from '../people/permissions'
import { refuse } from '../refusal'
import { needRight, restCall, type CallContext, type RestCalls } from '../restCalls'
import { parkSale } from '../sales/openSale/suspendedSales'
import { guestSession } from '../sessions'

const SHORTEST_NAME = 4
const SHORTEST_PASSWORD = 4

/**
 * The name is put in lower case before it is checked and becomes part of the id, so "Anna" and
 * "anna" are the same login.
 */
const loginName = field
  .filledText()
  .transform(name => name.toLowerCase())
  .refine(name => name.length >= SHORTEST_NAME, `A user name has at least ${SHORTEST_NAME} characters.`)

const newPassword = field.text.refine(
  password => password.length >= SHORTEST_PASSWORD,
  `A password has at least ${SHORTEST_PASSWORD} characters.`
)

/**
 * The rights of one module by name. Besides `{ allowed }` an entry may be a plain boolean or a
 * text.
 */
const moduleRights = z.record(field.key, z.union([z.boolean(), z.string(), z.object({ allowed: z.boolean() })]))

/** Forms send the map as an object, in a list or alone. As the stored text it is no change. */
const sentRights = z.preprocess(
  roles => [roles].flat().find(role => typeof role !== 'string') ?? undefined,
  z.record(field.key, moduleRights).optional()
)

const text = field.orBlank(field.text)

/** What is absent stays as it is stored. */
const employeeFields = z.object({
  password: field.optional(newPassword),
  profile: text,
  roles: sentRights.optional(),
  person_id: text,
  first_name: text,
  last_name: text,
  gender: text,
  email: text,
  phone_number: text,
  address_1: text,
  address_2: text,
  city: text,
  state: text,
  zip: text,
  country: text,
  comments: text
})

/**
 * Stored employees have `roles` as JSON text, sent ones as a map. This type takes the sent form,
 * so the two can't be mixed up unnoticed.
 */
type SentEmployee = Partial<Omit<EmployeeDocument, 'roles'>> & Pick<z.output<typeof employeeFields>, 'roles'>

export const employees: RestCalls = {
  'employees/': [
    restCall({
      verb: 'post',
      right: 'employees.create',
      input: employeeFields.extend({ name: loginName }),
      async answer(context, sent) {
        // The id comes from the name, so without this check a new employee could overwrite an
        // existing one.
        if (await context.users.get(employeeId(sent.name))) refuse(`There is already an employee "${sent.name}".`)
        // The fields are shared with the change call, where a password may be absent, so the
        // schema can't demand it.
        if (!sent.password) refuse('A new employee needs a password.')
        await storeEmployee(context, { ...sent, since: Date.now() })
        return { ok: true }
      }
    }),
    restCall({
      verb: 'put',
      right: 'employees.update',
      input: employeeFields,
      async answer(context, sent) {
        const stored = await storedEmployee(context)
        // Looks at the profile that is stored. `storeEmployee` looks at the new one, and both are
        // needed: one stops demoting an administrator, the other stops making one.
        checkMayManage(context, stored.profile)
        // Whoever sets a password can log in with it. So all rights of the account count as given
        // here, even those it has had all along.
        if (sent.password) checkGivesNoRight(context, permissionsOf(stored))
        // `roles` is named once more because the stored one is JSON text. Without a sent map it
        // must become undefined, not fall back to that text.
        await storeEmployee(context, { ...stored, ...sent, roles: sent.roles }, stored)
        // After storing, so a change that was refused logs nobody out.
        if (sent.password) context.shop.sessions.logOut(stored.name, context.session)
        return { ok: true }
      }
    }),
    restCall({
      verb: 'delete',
      right: 'employees.delete',
      async answer(context) {
        const employee = await storedEmployee(context)
        const { name, _id, profile } = employee
        if (isOwnAccount(name, context.shop.appType)) refuse('The administrator cannot be deleted.')
        checkMayManage(context, profile)
        // Comes before the first removal because it can refuse. The account, its password and its
        // carts are then all still there.
        const isParked = await parkPaidSales(context, employee)
        context.users.remove(_id)
        removePassword(context.secrets, name)
        // The next person of this name must not come into the old one's session.
        context.shop.sessions.logOut(name)
        // The paid sales are parked by now, so what is dropped here has no payments in it.
        await dropCarts(context.maindb, name)
        // Somebody who deletes himself goes on as a guest, as his user is gone.
        if (name === context.session.user.name) context.session = guestSession()
        return { message: `Deleted employee ${name}${isParked ? '. A sale with payments is parked.' : ''}` }
      }
    })
  ]
}

/**
 * `subject` is the login name from the address. An unknown one ends the call with 404, so callers
 * always get an employee.
 */
async function storedEmployee({ users, subject }: CallContext): Promise<EmployeeDocument> {
  return (await users.get<EmployeeDocument>(employeeId(subject))) ?? refuse(`There is no employee "${subject}".`, 404)
}

/** Nobody can log in to complete them any more. Gives whether there were any. */
async function parkPaidSales({ maindb }: CallContext, employee: EmployeeDocument): Promise<boolean> {
  // One cart can hold a sale, a purchase or neither, hence the optional access below.
  const carts = await begunBy(maindb, employee.name)
  // Checked before any sale is parked, so a refusal leaves all carts as they were.
  if (carts.some(({ purchase }) => purchase?.payments.length))
    refuse(`${employee.first_name} has begun a purchase with payments. It has to be completed or cancelled first.`)
  // Keeps only sales with at least one payment. Of three carts with 0, 2 and no payments for lack
  // of a sale, one sale remains.
  const paid = carts.flatMap(({ sale }) => (sale?.payments.length ? sale : []))
  for (const sale of paid) await parkSale(maindb, sale, employee)
  return paid.length > 0
}

/** Whoever could set an administrator's password, or become one, would have every right. */
function checkMayManage({ session }: CallContext, profile?: string): void {
  // The profile that the caller has now decides, so an administrator passes whatever the other
  // one's profile is.
  if (profile === ADMIN_PROFILE && session.user.profile !== ADMIN_PROFILE)
    refuse('Only an administrator can make, change or delete an administrator.', 403)
}

/** Nobody gives a right that he lacks: not to others, not to himself, and not by a password that opens another's. */
function checkGivesNoRight({ session }: CallContext, wanted: PermissionMap, stored: PermissionMap = {}): void {
  if (session.user.profile === ADMIN_PROFILE) return
  // `stored` holds rights the account already has, which don't count as given. Only the first
  // excess right is named in the message.
  const [right] = rightsBeyond(wanted, session.permissions, stored)
  if (right) refuse(`Only an administrator can give the right "${right}", which you don’t have yourself.`, 403)
}

/** For logins that are made elsewhere. */
export function checkMayHire(context: CallContext, profile: string): void {
  // Both are needed: the right to create employees at all, and every right that the profile would
  // hand out.
  needRight(context, ['employees.create'])
  checkGivesNoRight(context, profilePermissions(context.shop.appType, profile))
}

async function storeEmployee(
  context: CallContext,
  { password, ...employee }: SentEmployee & { name: string },
  stored?: EmployeeDocument
): Promise<void> {
  const { users, secrets, shop } = context
  // The shop's own account must keep the administrator's profile, or nobody might be left who can
  // give rights.
  if (isOwnAccount(employee.name, shop.appType) && employee.profile !== ADMIN_PROFILE)
    refuse('Admin Role cannot be changed.')
  checkMayManage(context, employee.profile)
  const permissions = permissionMap(shop.appType, employee)
  // For a new employee there is nothing stored, so every right in the map counts as newly given.
  checkGivesNoRight(context, permissions, stored && permissionsOf(stored))
  if (!employee.first_name) refuse('An employee needs a first name.')
  // Written only after all checks have passed, or a refused change could still replace the
  // password.
  if (password) secrets.put(await passwordDocument(employee.name, password))
  // The order matters. What follows the spread replaces what a stored document brings along, above
  // all `roles`, which are always written anew from the checked map.
  const document: EmployeeDocument = {
    last_name: '',
    profile: '',
    ...employee,
    first_name: employee.first_name,
    _id: employeeId(employee.name),
    type: 'user',
    APP_TYPE: userTypeOf(shop.appType),
    roles: [JSON.stringify(permissions)]
  }
  users.put(document)
}

/** A named profile brings its own permissions; the ones sent along are those of the form. */
function permissionMap(appType: AppType, { profile, roles }: SentEmployee): PermissionMap {
  // Without a profile the ticked rights are the only source, so their absence is refused and not
  // taken for "no rights".
  if (!profile) return withTrueMenu((roles as PermissionMap | undefined) ?? refuse('The permissions are missing.'))
  // Looks the name up among the profiles of this app type, so one that only another type has is
  // refused, too.
  if (!profileNames(appType).includes(profile)) refuse(`There is no profile "${profile}".`)
  return profilePermissions(appType, profile)
}

/*
 * Tests the calls that create, change and delete employees, mostly by what they leave in the
 * `_users` database and by who can still log in. The calls of `shop` come from the administrator,
 * while `signIn` gives a second caller with fewer rights. The tests share one shop, so each uses
 * login names of its own. Much of it is about escalation: nobody may gain rights through a
 * profile, a permission map or another person's password.
 */
import { expect, it } from 'vitest'
import { profilePermissions } from '../people/permissions'
import { signIn, openTestShop } from '../../test/harness/testClient'

const shop = openTestShop()

const stored = (name: string) => shop.server.databases._users.get<{ roles: string[] }>(`org.couchdb.user:${name}`)

/**
 * Has no `name`, so each test has to add one. The tests spread it and override single fields.
 */
const anna = { password: 'first-secret', first_name: 'Anna', last_name: 'Rao', profile: 'cashierProfile' }

it("stores the rights that were ticked, and a named profile's own", async () => {
  const ticked = profilePermissions('retail')
  // Ticks one right on an otherwise untouched map, so that the stored map can be told from that of
  // a profile.
  Object.assign(ticked.reports, { viewOnMenu: true, view: { allowed: true } })
  await shop.call('post', 'employees', { ...anna, name: 'ticked', profile: '', roles: [ticked] })
  // Sends the ticked map along with a profile. The profile has to win, which the second
  // expectation below shows.
  await shop.call('post', 'employees', { ...anna, name: 'named', profile: 'managerProfile', roles: [ticked] })

  expect(JSON.parse((await stored('ticked')).roles[0])).toEqual(ticked)
  expect(JSON.parse((await stored('named')).roles[0])).toEqual(profilePermissions('retail', 'managerProfile'))
})

it('keeps the password until a new one is sent', async () => {
  await shop.call('post', 'employees', { ...anna, name: 'anna' })
  // The password is kept apart from the user document, so the document sent back here brings none,
  // and the first one has to go on working.
  await shop.call('put', 'employees/anna', { ...(await stored('anna')), first_name: 'Anne' })
  await signIn(shop.server, 'anna', 'first-secret')

  await shop.call('put', 'employees/anna', { ...(await stored('anna')), password: 'second-secret' })
  await signIn(shop.server, 'anna', 'second-secret')
  await expect(signIn(shop.server, 'anna', 'first-secret')).rejects.toThrow('wrong')
})

it('deletes exactly the one that is named, who is out at once', async () => {
  await shop.call('post', 'employees', { ...anna, name: 'mira' })
  // The name holds a question mark on purpose. Unescaped in an address it would end the path and
  // leave "mira", the other employee.
  await shop.call('post', 'employees', { ...anna, name: 'mira?x' })
  const hers = await signIn(shop.server, 'mira?x', 'first-secret')

  expect(await shop.call('delete', 'employees/mira%3Fx')).toMatchObject({
    status: 200,
    body: { message: 'Deleted employee mira?x' }
  })
  // The similar name is untouched by the deletion and can still log in.
  await signIn(shop.server, 'mira', 'first-secret')
  // Her session was opened before the deletion. It has to end at once, not only at the next login.
  expect(await hers('get', 'tendrikUpdate/isUpdateAvailable')).toMatchObject({ status: 401 })
})

it('lets only an administrator make, change or delete an administrator', async () => {
  // These are all the rights over employees, so the refusals below come from the rule about
  // administrators and not from a missing right.
  const roles = { employees: { create: { allowed: true }, update: { allowed: true }, delete: { allowed: true } } }
  await shop.call('post', 'employees', { ...anna, name: 'clerk', profile: '', roles })
  await shop.call('post', 'employees', { ...anna, name: 'owner', profile: 'adminProfile' })
  const clerk = await signIn(shop.server, 'clerk', 'first-secret')

  const admin = { ...anna, profile: 'adminProfile' }
  expect(await clerk('post', 'employees', { ...admin, name: 'crony' })).toMatchObject({ status: 403 })
  // The clerk tries to promote himself. His stored profile is harmless, so it is the new one that
  // has to be checked.
  expect(await clerk('put', 'employees/clerk', admin)).toMatchObject({ status: 403 })
  expect(await clerk('put', 'employees/owner', { password: 'stolen' })).toMatchObject({ status: 403 })
  // Here the new profile is harmless and the stored one is the administrator's, so demoting the
  // owner is refused as well.
  expect(await clerk('put', 'employees/owner', anna)).toMatchObject({ status: 403 })
  expect(await clerk('delete', 'employees/owner')).toMatchObject({ status: 403 })
  // The same rights as before are no gain, so this ordinary change goes through.
  expect(await clerk('put', 'employees/clerk', { ...anna, profile: '', roles })).toMatchObject({ status: 200 })
  expect(await shop.call('delete', 'employees/owner')).toMatchObject({ status: 200 })
})

it('takes only the account of its own app type for that of the shop', async () => {
  // Looks like the built-in account of an app type, but "ravi" is none, so it is an ordinary
  // employee. The table below has `admin_retail`, which is refused.
  await shop.call('post', 'employees', { ...anna, name: 'admin_ravi' })
  expect(await shop.call('put', 'employees/admin_ravi', { ...anna, city: 'Pune' })).toMatchObject({ status: 200 })
  expect(await shop.call('delete', 'employees/admin_ravi')).toMatchObject({ status: 200 })
})

it.each([
  ['post', 'employees', { ...anna, name: 'admin_retail' }, 'Admin Role cannot be changed.'],
  ['post', 'employees', { ...anna, name: 'admin' }, 'There is already an employee "admin".'],
  ['post', 'employees', { ...anna, name: 'amy' }, 'A user name has at least 4 characters.'],
  ['post', 'employees', { ...anna, name: 'nobody', password: 'abc' }, 'A password has at least 4 characters.'],
  ['post', 'employees', { ...anna, name: 'nobody', profile: 'king' }, 'There is no profile "king".'],
  ['put', 'employees/admin', { profile: 'cashierProfile' }, 'Admin Role cannot be changed.'],
  ['delete', 'employees/admin', undefined, 'The administrator cannot be deleted.'],
  ['delete', 'employees/nobody', undefined, 'There is no employee "nobody".']
] as const)('refuses %s %s %j: %s', async (verb, address, body, message) => {
  // The list holds ids and revisions, so comparing it before and after shows that a refused call
  // wrote nothing.
  const before = await shop.server.databases._users.allDocs()
  expect((await shop.call(verb, address, body)).body).toEqual({ message })
  expect(await shop.server.databases._users.allDocs()).toEqual(before)
})

it('lets nobody give a right that he lacks, to himself or by a profile, nor take over who has more', async () => {
  // Starts from the cashier's map and adds rights given as "module.name". "employees.view" sets
  // `view` in the module `employees` and keeps what else the module has.
  const roles = (...given: string[]) => {
    const map = profilePermissions('retail', 'cashierProfile')
    for (const right of given) {
      const [module, name] = right.split('.')
      map[module] = { ...map[module], [name]: { allowed: true } }
    }
    return map
  }
  const head = { name: 'head', password: 'head-secret', first_name: 'Hema', profile: '' }
  // Besides the cashier's rights, head may manage employees but may not reset the shop.
  const own = roles('employees.view', 'employees.create', 'employees.update')
  await shop.call('post', 'employees', { ...head, roles: own })
  await shop.call('post', 'employees', { ...head, name: 'buyer', profile: 'purchaseProfile' })
  const call = await signIn(shop.server, 'head', 'head-secret')
  const change = (name: string, sent: object) => call('put', `employees/${name}`, { first_name: 'Hema', ...sent })

  // Four ways to more rights: a ticked map for himself, a stronger profile for himself, a new
  // password that opens the buyer's account, and a new employee with a stronger profile.
  for (const refused of [
    change('head', { profile: '', roles: roles('backUpAndRestore.reset') }),
    change('head', { profile: 'managerProfile' }),
    change('buyer', { profile: 'purchaseProfile', password: 'known' }),
    call('post', 'employees', { ...head, name: 'cleo', profile: 'managerProfile' })
  ])
    expect(await refused).toMatchObject({
      status: 403,
      body: { message: expect.stringContaining('give the right') as string }
    })
  // The buyer has rights that head lacks, but he had them before. Only rights that a change adds
  // count, so a remark can be edited.
  expect(await change('buyer', { profile: 'purchaseProfile', comments: 'Mondays' })).toMatchObject({ status: 200 })
  // Everything in the cashier's profile is also in head's own map, so he may hand it on.
  expect(await call('post', 'employees', { ...head, name: 'cleo', profile: 'cashierProfile' })).toMatchObject({
    status: 200
  })
})

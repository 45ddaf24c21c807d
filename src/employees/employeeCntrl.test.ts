/*
 * Tests the employees screen together with its data service and a store server. The tests call the
 * screen's methods as a template would, then look at the in-memory list, the popups or the menu of
 * a second device. One signed-in device serves the whole file, while each test gets a new screen.
 * The last group makes calls to the store server fail, to see what the screen tells when it can't
 * know the outcome from the answer.
 */
import { effectScope, reactive } from 'vue'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { noteFault } from '../../test/harness/faults'
import { strikeCall } from '../../test/harness/networkFaults'
import { serverForTests, signedInDevice } from '../../test/harness/openScreen'
import type { Services } from '../core/services'
import { isOnMenu, rightsOfRole, type UserEntitlements } from '../common/rights'
import { employeeCntrl, type EmployeesScreen } from './employeeCntrl'
import { formOf } from './employeeForm'

const shop = serverForTests({ plain: noteFault })
let services: Services
let screen: EmployeesScreen

beforeAll(async () => {
  services = (await signedInDevice({ shop, isShared: true })).services
})
afterAll(() => services.appLifetime.stop())

beforeEach(async () => {
  screen = reactive({} as EmployeesScreen)
  // The scope collects the effects that the controller sets up, and the function returned below
  // stops them after the test.
  const visit = effectScope()
  visit.run(() => employeeCntrl(screen, services))
  // The controller doesn't wait for the profiles that it asks for, so the test has to.
  await vi.waitUntil(() => screen.profiles.length)
  return () => visit.stop()
})

/**
 * Asks the list anew at each call, so inside a poll it sees a document that has arrived since.
 */
const employee = (name: string) => services.employeeDataSvc.getEmployeeByName(name)!
const names = () => screen.foundEmployees().map(({ name }) => name)
const answer = (button: string) => services.popups.open.at(-1)!.choose(button)

/** On another device; tells whether the customers stand in the menu there. */
async function seesCustomers(user: string, password: string): Promise<boolean> {
  const device = await signedInDevice({ shop, user, password })
  return isOnMenu(device.services.appState, 'customers')
}

describe('the employees screen', () => {
  it('finds by any part of name, number or address, but not by what all have in common', () => {
    const search = (text: string) => (screen.searchText.searchObj.searchField = text)
    const { first_name, phone_number } = employee('cashier')
    // Upper case and without its first letter, as the search ignores case and matches inside a
    // value.
    search(first_name.toUpperCase().slice(1))
    expect(names()).toEqual(['cashier'])
    search(String(phone_number).slice(3))
    expect(names()).toEqual(['cashier'])
    // This text stands in the `_id` of the employees, which is one of the fields that the search
    // leaves out.
    search('org.couchdb')
    expect(names()).toEqual([])
  })

  it('makes an employee who may do exactly what was ticked', async () => {
    await screen.openNewEmployee()
    const form = screen.newEmployee!
    Object.assign(form.fields, {
      name: 'anna',
      password: 'secret',
      password_again: 'secret',
      first_name: 'Anna',
      last_name: 'Rao',
      phone_number: '0044'
    })
    expect(form.fields.profile).toBe('cashierProfile')
    // An empty profile means rights of the employee's own: they start from the blank record, and
    // those that the signed-in user may not give are taken out.
    screen.chooseProfile(form, '')
    form.permissions.customers!.viewOnMenu = false
    await screen.createEmployee()
    expect(screen.resultMessage).toBe('Successfully Created/ Updated Employee')
    // The leading zeros show that the number is kept as text. The poll is needed because the list
    // follows only when the new document arrives.
    await expect.poll(() => employee('anna')).toMatchObject({ phone_number: '0044', profile: '' })
    expect(await seesCustomers('anna', 'secret')).toBe(false)
  })

  it('lets whoever lacks a right leave it to an employee who has it, and give it to nobody else', async () => {
    const { appState, employeeDataSvc } = services
    // Not every store server tells it.
    const rightsOf = (profile: string) =>
      rightsOfRole(employee(profile === 'cashierProfile' ? 'cashier' : 'admin').roles[0])
    // The cashier's profile answers with the cashier's stored rights, and every other name with
    // the administrator's.
    vi.spyOn(employeeDataSvc, 'rightsOfProfile').mockImplementation(rightsOf)
    const { userRole, userEntitlements } = appState
    // From here the signed-in user is a manager without any rights of his own.
    Object.assign(appState, { userRole: 'managerProfile', userEntitlements: {} })
    await screen.openEmployee(employee('cashier'))
    // The rights of this profile are those that the cashier already has, so they may stay. The
    // other profiles answer with the administrator's rights here, which neither the user nor the
    // cashier has.
    expect(screen.profiles.filter(profile => screen.mayChoose(screen.employee!, profile))).toEqual(['cashierProfile'])
    screen.chooseProfile(screen.employee!, '')
    expect(screen.employee!.permissions.sales).toMatchObject({ makeSale: { allowed: true } })
    screen.closeEmployee()
    await screen.openNewEmployee()
    expect(screen.newEmployee!.fields.profile).toBe('')
    // The same user and the same empty profile as above, but nothing is stored for a new employee,
    // so there is no right to sell that could be kept.
    expect(screen.newEmployee!.permissions.sales).toMatchObject({ makeSale: { allowed: false } })
    // The other tests use the same device, so its own role and rights are put back.
    Object.assign(appState, { userRole, userEntitlements })
  })

  it('leaves the password alone unless it was to be changed', async () => {
    await screen.openEmployee(employee('cashier'))
    screen.changePassword(true)
    Object.assign(screen.employee!.fields, { password: 'typed' })
    // changePassword(true) emptied both fields and only `password` was typed since, so 'typed' is
    // compared with an empty text and the form stays at its first step.
    screen.leaveFields(screen.employee!)
    expect(screen.showsPermissions).toBe(false)
    expect(services.popups.open.at(-1)).toMatchObject({ title: 'Error', text: "Password Don't Match" })
    answer('Close')
    screen.changePassword(false)
    screen.employee!.fields.city = 'Mysuru'
    await screen.updateEmployee()
    expect(screen.employee).toBeUndefined()
    // The old password still signs in, so the typed one was not sent: changePassword(false) had
    // removed both fields from the form.
    expect(await seesCustomers('cashier', 'cashier')).toBe(true)
  })

  it('gives no right back that another device took away while the form was open', async () => {
    const rights = (name: string) => JSON.parse(employee(name).roles[0]) as UserEntitlements
    const { fields, permissions } = formOf(employee('cashier'))
    // Takes the profile away and keeps the rights, so that the later change differs from this
    // state only in the module of the customers.
    await services.employeeDataSvc.updateEmployee({ ...fields, profile: '', roles: permissions })
    await expect.poll(() => employee('cashier').profile).toBe('')

    // The form is a copy made at this moment. The next update goes past it, straight to the data
    // service, and so plays the part of the other device.
    await screen.openEmployee(employee('cashier'))
    const without = { ...permissions, customers: { viewOnMenu: false, update: { allowed: false } } }
    await services.employeeDataSvc.updateEmployee({ ...fields, profile: '', roles: without })
    // Waits until the removal is in this device's list, so that the form is clearly saved after
    // it.
    await expect.poll(() => rights('cashier').customers?.viewOnMenu).toBe(false)
    screen.employee!.fields.city = 'Hubli'
    await screen.updateEmployee()
    await expect.poll(() => employee('cashier').city).toBe('Hubli')
    // The form still held the old rights when it was saved. Only its own change, the city, was
    // laid over the present record.
    expect(rights('cashier').customers).toMatchObject({ viewOnMenu: false, update: { allowed: false } })
  })

  it('begins the editing with the fields where one was changed, since only they check it', async () => {
    await screen.openEmployee(employee('cashier'))
    screen.showsPermissions = true
    screen.startEditing()
    // Nothing was changed yet, so startEditing() leaves the step as it is.
    expect(screen.showsPermissions).toBe(true)
    // The whole form is compared as JSON with the copy made at opening, so an emptied name counts
    // as a change.
    screen.employee!.fields.first_name = ''
    screen.startEditing()
    expect(screen.showsPermissions).toBe(false)
  })

  it('keeps the form open with the reason when the store server or the rules refuse', async () => {
    await screen.openEmployee(employee('admin'))
    screen.chooseProfile(screen.employee!, '')
    await screen.updateEmployee()
    // The data service throws this text before it calls the store server, and the popup shows it
    // unaltered.
    expect(services.popups.open.at(-1)!.text).toBe('Admin Role cannot be changed.')
    answer('Close')
    expect(screen.employee).toBeDefined()
  })

  it('does not lose what was typed by a tap on another employee, or on a new one', async () => {
    await screen.openEmployee(employee('cashier'))
    screen.employee!.fields.city = 'Hassan'
    const opened = screen.openEmployee(employee('manager'))
    // openEmployee() is still waiting for this answer, which is why its promise is awaited only
    // afterwards.
    answer('Cancel')
    await opened
    const begun = screen.openNewEmployee()
    answer('Cancel')
    await begun
    expect(screen.newEmployee).toBeUndefined()
    expect(screen.employee!.fields).toMatchObject({ name: 'cashier', city: 'Hassan' })
  })

  it('deletes only after the question', async () => {
    await screen.openEmployee(employee('manager'))
    const cancelled = screen.deleteEmployee()
    answer('Cancel')
    await cancelled
    // The cancelled deletion left the form open, so the second attempt starts from the same
    // employee.
    const deleted = screen.deleteEmployee()
    answer('Ok')
    await deleted
    // The quotation marks belong to the text, because deleteEmployee() passes the server's message
    // through JSON.stringify().
    expect(screen.resultMessage).toBe('"Deleted employee manager"')
    await expect.poll(names).not.toContain('manager')
  })
})

describe('after a lost answer', () => {
  async function create(name: string, profile: string): Promise<void> {
    await screen.openNewEmployee()
    // `password_again` is left out: leaveFields(), which compares the two, is not called here.
    Object.assign(screen.newEmployee!.fields, { name, password: 'secret', first_name: 'Mira', phone_number: '0044' })
    screen.chooseProfile(screen.newEmployee!, profile)
    await screen.createEmployee()
  }

  function readPopup(): unknown {
    const { text, buttons } = services.popups.open.at(-1)!
    // Closes the popup, so that the next call doesn't read the same one again.
    answer(buttons[0].text)
    return text
  }

  it.each([
    ['mira', 'cashierProfile'],
    ['nila', '']
  ])('says that %s with the profile %j is created, changed and deleted', async (name, profile) => {
    // The store server does the work, but its answer doesn't come back. The screen has to learn
    // from the replicated list whether the call succeeded.
    for (const call of ['createEmployeeApi', 'updateEmployeeApi', 'deleteEmployeeApi'] as const)
      strikeCall(services.employeesServerApis, call, 'the answer is lost')
    await create(name, profile)
    expect(readPopup()).toContain('The employee is stored')

    await screen.openEmployee(employee(name))
    // With nothing but the password changed, save() can recognise its update only by a new `_rev`.
    screen.employee!.fields.password = 'another'
    await screen.updateEmployee()
    expect(readPopup()).toContain('The employee is stored')
    expect(screen.employee).toBeUndefined()

    await screen.openEmployee(employee(name))
    const deleted = screen.deleteEmployee()
    answer('Ok')
    await deleted
    // The check yields 'gone' once the name has left the list. The popup has then told the
    // outcome, and no flash message follows.
    expect(readPopup()).toContain('The deletion is stored')
    expect(screen.employee).toBeUndefined()
  })

  it('does not take a change from another device for its own', async () => {
    await screen.openEmployee(employee('cashier'))
    const { fields, permissions } = screen.employee!
    strikeCall(services.employeesServerApis, 'updateEmployeeApi', 'the request is lost')
    // strikeCall() has already put a mock in place, and vi.mocked() merely gives it the type.
    // Clearing it drops earlier calls, so the wait below sees only the one of this test.
    const lost = vi.mocked(services.employeesServerApis.updateEmployeeApi).mockClear()
    fields.city = 'Udupi'
    const saved = screen.updateEmployee()
    // Once the call is made, save() has noted the old revision, so what the other device stores
    // next counts as newer.
    await vi.waitFor(() => expect(lost).toHaveBeenCalled())
    await services.employeeDataSvc.updateEmployee({ ...fields, city: 'Bidar', roles: permissions })
    await saved
    // The revision is new, but the stored city is Bidar and not Udupi. So isStoredAs() finds no
    // match, and the screen doesn't claim success.
    expect(readPopup()).toContain('may be stored')
    expect(screen.employee!.fields.city).toBe('Udupi')
  })
})

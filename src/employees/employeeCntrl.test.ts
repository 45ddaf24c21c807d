import { effectScope, reactive } from 'vue'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { linkToShop, logIn } from '../../test/harness/linkToShop'
import { createTestServices } from '../../test/harness/testServices'
import { startStoreServer, type StoreServer } from '../../store-server/storeServer'
import type { Services } from '../core/services'
import { isOnMenu } from '../common/rights'
import { employeeCntrl, type EmployeesScreen } from './employeeCntrl'

let server: StoreServer
let services: Services
let screen: EmployeesScreen

beforeAll(async () => {
  server = await startStoreServer({ data: 'demo' })
  services = createTestServices()
  await linkToShop(services, server)
  void services.employeeDataSvc
  await logIn(services)
  await vi.waitUntil(() => services.employeeDataSvc.getEmployeeByName('cashier'))
})
afterAll(async () => {
  await services.appLifetime.stop()
  await server.close()
})

beforeEach(async () => {
  screen = reactive({} as EmployeesScreen)
  const visit = effectScope()
  visit.run(() => employeeCntrl(screen, services))
  await vi.waitUntil(() => screen.profiles.length)
  return () => visit.stop()
})

const employee = (name: string) => services.employeeDataSvc.getEmployeeByName(name)!
const names = () => screen.foundEmployees().map(({ name }) => name)
const answer = (button: string) => services.popups.open.at(-1)!.choose(button)

/** On another device; tells whether the customers stand in the menu there. */
async function seesCustomers(username: string, password: string): Promise<boolean> {
  const device = createTestServices()
  await linkToShop(device, server)
  await device.loginServerApis.loginApi({ name: username, username, password })
  await device.appLifetime.stop()
  return isOnMenu(device.appState, 'customers')
}

describe('the employees screen', () => {
  it('finds by any part of name, number or address, but not by what all have in common', () => {
    const search = (text: string) => (screen.searchText.searchObj.searchField = text)
    const { first_name, phone_number } = employee('cashier')
    search(first_name.toUpperCase().slice(1))
    expect(names()).toEqual(['cashier'])
    search(String(phone_number).slice(3))
    expect(names()).toEqual(['cashier'])
    search('org.couchdb')
    expect(names()).toEqual([])
  })

  it('makes an employee who may do exactly what was ticked', async () => {
    screen.openNewEmployee()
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
    screen.chooseProfile(form, '')
    form.permissions.customers!.viewOnMenu = false
    await screen.createEmployee()
    expect(screen.resultMessage).toBe('Successfully Created/ Updated Employee')
    await expect.poll(() => employee('anna')).toMatchObject({ phone_number: '0044', profile: '' })
    expect(await seesCustomers('anna', 'secret')).toBe(false)
  })

  it('leaves the password alone unless it was to be changed', async () => {
    await screen.openEmployee(employee('cashier'))
    screen.changePassword(true)
    Object.assign(screen.employee!.fields, { password: 'typed' })
    screen.leaveFields(screen.employee!)
    expect(screen.showsPermissions).toBe(false)
    expect(services.popups.open.at(-1)).toMatchObject({ title: 'Error', text: "Password Don't Match" })
    answer('Close')
    screen.changePassword(false)
    screen.employee!.fields.city = 'Mysuru'
    await screen.updateEmployee()
    expect(screen.employee).toBeUndefined()
    expect(await seesCustomers('cashier', 'cashier')).toBe(true)
  })

  it('begins the editing with the fields where one was changed, since only they check it', async () => {
    await screen.openEmployee(employee('cashier'))
    screen.showsPermissions = true
    screen.startEditing()
    expect(screen.showsPermissions).toBe(true)
    screen.employee!.fields.first_name = ''
    screen.startEditing()
    expect(screen.showsPermissions).toBe(false)
  })

  it('keeps the form open with the reason when the store server or the rules refuse', async () => {
    await screen.openEmployee(employee('admin'))
    screen.chooseProfile(screen.employee!, '')
    await screen.updateEmployee()
    expect(services.popups.open.at(-1)!.text).toBe('Admin Role cannot be changed.')
    answer('Close')
    expect(screen.employee).toBeDefined()
  })

  it('does not lose what was typed by a tap on another employee', async () => {
    await screen.openEmployee(employee('cashier'))
    screen.employee!.fields.city = 'Hassan'
    const opened = screen.openEmployee(employee('manager'))
    answer('Cancel')
    await opened
    expect(screen.employee!.fields).toMatchObject({ name: 'cashier', city: 'Hassan' })
  })

  it('deletes only after the question', async () => {
    await screen.openEmployee(employee('manager'))
    const cancelled = screen.deleteEmployee()
    answer('Cancel')
    await cancelled
    const deleted = screen.deleteEmployee()
    answer('Ok')
    await deleted
    expect(screen.resultMessage).toBe('"Deleted employee manager"')
    await expect.poll(names).not.toContain('manager')
  })
})

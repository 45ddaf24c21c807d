/*
 * Checks the data service of the employees against a store server. A create, change or delete goes
 * to the server, and its effect shows in the in-memory list only when replication brings the
 * document back, so the tests poll the list after a call. One signed-in device serves the whole
 * file, and the helpers build the records that a form would send.
 */
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { noteFault } from '../../test/harness/faults'
import { serverForTests, signedInDevice } from '../../test/harness/openScreen'
import type { Services } from '../core/services'
import type { UserEntitlements } from '../common/rights'
import { formOf } from './employeeForm'
import type { EditedEmployee, NewEmployee } from './employeeRecords'

const NOTHING_ALLOWED: UserEntitlements = {
  sales: { viewOnMenu: false, allowAll: false, allowNone: true, desc: '', makeSale: { allowed: false } }
}

const shop = serverForTests({ data: {}, plain: noteFault })
let services: Services

beforeAll(async () => {
  services = (await signedInDevice({ shop, isShared: true })).services
})
afterAll(() => services.appLifetime.stop())

const newEmployee = (name: string): NewEmployee => ({
  name,
  password: 'secret',
  password_again: 'secret',
  first_name: 'Anna',
  last_name: 'Rao',
  profile: '',
  roles: [NOTHING_ALLOWED]
})

/**
 * Waits for the arrival too, since edited() and deletions that follow count on the employee being
 * in the list.
 */
async function create(name: string): Promise<void> {
  await services.employeeDataSvc.createEmployee(newEmployee(name))
  await expect.poll(() => services.employeeDataSvc.getEmployeeByName(name)).toBeDefined()
}

function edited(name: string, changes: Partial<EditedEmployee>): EditedEmployee {
  const { fields } = formOf(services.employeeDataSvc.getEmployeeByName(name)!)
  // `roles` is the rights object itself here, not an array as for a new employee. The changes come
  // last, so a test can override any field.
  return { ...fields, roles: NOTHING_ALLOWED, ...changes }
}

describe('the list of employees', () => {
  it('follows what the store server did, and a screen that holds it sees that', async () => {
    const { employeeDataSvc } = services
    // Taken once and kept through the changes below: the polls read this same array, which shows
    // that it is altered in place and not replaced.
    const list = employeeDataSvc.getAllEmployees()
    await create('anna')
    expect(employeeDataSvc.getEmployeeDetailsByName('anna')).toMatchObject({
      first_name: 'Anna',
      roles: [JSON.stringify(NOTHING_ALLOWED)]
    })

    await employeeDataSvc.updateEmployee(edited('anna', { first_name: 'Anne' }))
    await expect.poll(() => list.find(({ name }) => name === 'anna')?.first_name).toBe('Anne')

    await employeeDataSvc.deleteEmployee('anna')
    await expect.poll(() => list.some(({ name }) => name === 'anna')).toBe(false)
    expect(employeeDataSvc.getEmployeeDetailsByName('anna')).toEqual({})
  })

  it('has only the users of the session’s app type', async () => {
    const user = { type: 'user', roles: ['{}'], profile: '', first_name: 'Ravi', last_name: 'Rao' }
    // Writes straight into the users database, past the service, so that the app type can be
    // chosen freely.
    const put = (name: string, appType: string) =>
      shop.server.databases._users.put({ ...user, _id: `org.couchdb.user:${name}`, name, APP_TYPE: appType } as never)
    await put('cook', 'restaurant')
    await put('clerk', 'retail')
    // The clerk was written after the cook. Once the clerk is in the list, the missing cook was
    // left out and is not merely late.
    await expect.poll(() => services.employeeDataSvc.getLoggedInEmployee('clerk')).toBeDefined()
    expect(services.employeeDataSvc.getEmployeeByName('cook')).toBeUndefined()
  })
})

it('deletes exactly the named one, whatever stands in the name', async () => {
  await create('mira')
  // In a web address a bare question mark begins the query, so a name that is not escaped would
  // ask for the deletion of 'mira'.
  await create('mira?x')
  await services.employeeDataSvc.deleteEmployee('mira?x')
  await expect.poll(() => services.employeeDataSvc.getEmployeeByName('mira?x')).toBeUndefined()
  expect(services.employeeDataSvc.getEmployeeByName('mira')).toBeDefined()
})

it('never lets the administrator lose the role, and asks no server for it', async () => {
  const request = vi.spyOn(services.httpClient, 'request')
  // An empty profile is not the administrator's, so updateEmployee() throws before it reaches the
  // server call.
  await expect(services.employeeDataSvc.updateEmployee(edited('admin', { profile: '' }))).rejects.toBe(
    'Admin Role cannot be changed.'
  )
  expect(request).not.toHaveBeenCalled()
})

it('rejects with the store server’s own words', async () => {
  // The rejection is a plain string and not an Error, so toBe() can compare the text itself.
  await expect(services.employeeDataSvc.createEmployee(newEmployee('admin'))).rejects.toBe(
    'There is already an employee "admin".'
  )
  await expect(services.employeeDataSvc.deleteEmployee('admin')).rejects.toBe('The administrator cannot be deleted.')
})

/*
 * Checks that typed work is not lost when the user leaves a form by back, menu or logout. Each
 * entry of FORMS opens its screen afresh and returns the device with a function that changes one
 * field, and each way out acts on the shell. The tests combine the two: "Cancel" must keep the
 * screen, "Ok" must leave it, and an untouched form may be left without a question.
 */
import { describe, expect, it } from 'vitest'
import { openScreen, serverForTests } from '../../test/harness/openScreen'
import { waitUntil } from '../../test/harness/patience'
import type { Shell } from '../core/shell'
import type { CustomersScreen } from '../customers/CustomersCntrlr'
import type { EmployeesScreen } from '../employees/employeeCntrl'

const shop = serverForTests()

const FORMS = {
  async 'a new customer'() {
    const device = await openScreen<CustomersScreen>('app.customers', { shop })
    await device.screen.openModal('')
    return { ...device, type: () => void (device.screen.ElementStruct!.first_name = 'Meera') }
  },
  async 'an employee'() {
    const device = await openScreen<EmployeesScreen>('app.employees', { shop })
    await device.screen.openEmployee(device.services.employeeDataSvc.getEmployeeByName('cashier')!)
    return { ...device, type: () => void (device.screen.employee!.fields.first_name = 'Meera') }
  }
}

/**
 * None of these is awaited by the tests, because leaving waits for an answer that the test gives
 * afterwards.
 */
const WAYS_OUT: Record<string, (shell: Shell) => unknown> = {
  back: shell => shell.softBack(),
  'the menu': shell => shell.changeState('isupport'),
  'the logout': shell => shell.logOut()
}

describe.each(Object.entries(FORMS))('the form of %s', (_name, openForm) => {
  it.each(Object.entries(WAYS_OUT))('is not lost by %s without a question', async (_way, goOut) => {
    const { answer, services, type } = await openForm()
    const { appState, shell } = services
    const state = appState.currentState
    type()
    goOut(shell)
    expect(await answer('Cancel')).toContain('changes')
    // The second try shows that "Cancel" is not remembered: the question comes again, and the
    // screen stays until it is answered.
    goOut(shell)
    await waitUntil('it asks again', () => services.popups.open.length > 0)
    expect(appState.currentState).toBe(state)
    await answer('Ok')
    await waitUntil('the screen is left', () => appState.currentState !== state)
  })

  it('stays, without a question, for the menu entry of its own screen', async () => {
    const { services, type } = await openForm()
    type()
    services.shell.changeState(services.appState.currentState!)
    expect(services.popups.open).toEqual([])
  })

  it('is left at once when nothing was typed', async () => {
    const { arrivedAt, services } = await openForm()
    services.shell.changeState('isupport')
    await arrivedAt('app.support')
  })
})

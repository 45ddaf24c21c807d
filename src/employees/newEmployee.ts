/*
 * Adds the form for a new employee to the employees screen. Opening leaves the employee on show,
 * puts a fresh form on the screen and then shows the modal, which is given that screen.
 * `createEmployee` reads the same form back, so it must not run before a form has been opened.
 */
import type { Services } from '../core/services'
import type { ModalView } from '../common/overlays/modalViews'
import type { EmployeesScreen } from './employeeCntrl'
import { formOfNew, type EmployeeForm } from './employeeForm'

export interface NewEmployeeKit {
  newEmployee?: EmployeeForm
  /** Opens the form in place of the employee on show. When that one has unsaved changes, the user is asked first. */
  openNewEmployee(): Promise<void>
  closeNewEmployee(): void
  createEmployee(): Promise<void>
}

export function installNewEmployee(screen: EmployeesScreen, { employeeDataSvc, modalViews }: Services): void {
  let modal: ModalView | undefined

  const members: NewEmployeeKit = {
    async openNewEmployee() {
      await screen.leaveEmployee()
      // An employee who is still there after the wait was not left, so no form may take the place.
      if (screen.employee) return
      if (!screen.EmpStruct) return screen.showErrorPopUp('The store server did not send the form of new employees.')
      const form = formOfNew(screen.EmpStruct, screen.profiles)
      // Where the preset profile may not be chosen, the form falls back to the empty one, which
      // stands for rights of the employee's own.
      if (!screen.mayChoose(form, form.fields.profile)) screen.chooseProfile(form, '')
      screen.newEmployee = form
      screen.showsPermissions = false
      // `modal` holds one view only: without this, an earlier one could no longer be closed from
      // here.
      modal?.remove()
      modal = modalViews.create('Employees/newEmoloyee', screen)
      modal.show()
    },
    closeNewEmployee: () => modal?.remove(),
    async createEmployee() {
      const form = screen.newEmployee!
      const send = () => employeeDataSvc.createEmployee({ ...form.fields, roles: [form.permissions] })
      await screen.runAlone(() => screen.save(form, send))
    }
  }
  Object.assign(screen, members)
}

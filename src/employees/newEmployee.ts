import type { Services } from '../core/services'
import type { ModalView } from '../common/overlays/modalViews'
import type { EmployeesScreen } from './employeeCntrl'
import { formOfNew, type EmployeeForm } from './employeeForm'

export interface NewEmployeeKit {
  newEmployee?: EmployeeForm
  openNewEmployee(): void
  closeNewEmployee(): void
  createEmployee(): Promise<void>
}

export function installNewEmployee(screen: EmployeesScreen, { employeeDataSvc, modalViews }: Services): void {
  let modal: ModalView | undefined

  const members: NewEmployeeKit = {
    openNewEmployee() {
      if (!screen.EmpStruct) return screen.showErrorPopUp('The store server did not send the form of new employees.')
      screen.newEmployee = formOfNew(screen.EmpStruct, screen.profiles)
      screen.showsPermissions = false
      modal = modalViews.create('Employees/newEmoloyee', screen)
      modal.show()
    },
    closeNewEmployee: () => modal?.remove(),
    async createEmployee() {
      const { fields, permissions } = screen.newEmployee!
      await screen.save(() => employeeDataSvc.createEmployee({ ...fields, roles: [permissions] }))
    }
  }
  Object.assign(screen, members)
}

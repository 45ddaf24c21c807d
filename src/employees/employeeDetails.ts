/** The employee chosen in the list: to look at, to change, to delete. */
import type { Services } from '../core/services'
import { arrivalOf, writeOnce } from '../common/writeOnce'
import { overPresent } from '../store-link/databases/presentData'
import type { EmployeesScreen } from './employeeCntrl'
import type { Employee } from './employeeDataSvc'
import { formOf, type EditForm } from './employeeForm'

export interface EmployeeDetailsKit {
  /** A copy: the list changes when the store server has changed the employee. */
  employee?: EditForm
  isEditing: boolean
  openEmployee(employee: Employee): Promise<void>
  startEditing(): void
  closeEmployee(): void
  /** Asks first when something was changed. */
  leaveEmployee(): Promise<void>
  /** Without the password fields the present password stays. */
  changePassword(isWanted: boolean): void
  updateEmployee(): Promise<void>
  deleteEmployee(): Promise<void>
}

export function installEmployeeDetails(screen: EmployeesScreen, services: Services): void {
  const { employeeDataSvc } = services
  let asOpened: EditForm | undefined
  const isChanged = () => JSON.stringify(screen.employee) !== JSON.stringify(asOpened)

  /** The list stays beside the open form, where it is easily tapped. So the user is asked before changes are lost. */
  async function mayLeave(): Promise<boolean> {
    if (!screen.employee || !isChanged()) return true
    return screen.confirmLoss('Your changes are not saved. Leave them?', `Editing ${screen.employee.fields.first_name}`)
  }

  const members: EmployeeDetailsKit = {
    isEditing: false,
    async openEmployee(employee) {
      if (!(await mayLeave())) return
      try {
        screen.employee = formOf(employee)
        screen.isEditing = screen.showsPermissions = false
        asOpened = formOf(employee)
      } catch (error) {
        screen.handleError(error)
      }
    },
    startEditing() {
      screen.isEditing = true
      // Only the first step checks its fields: what was changed there must pass it again.
      if (isChanged()) screen.showsPermissions = false
    },
    closeEmployee: () => void (screen.employee = undefined),
    async leaveEmployee() {
      if (await mayLeave()) screen.closeEmployee()
    },
    changePassword(isWanted) {
      const { fields } = screen.employee!
      if (isWanted) fields.password = fields.password_again = ''
      else {
        delete fields.password
        delete fields.password_again
      }
    },
    updateEmployee: () =>
      screen.runAlone(async () => {
        const edited = screen.employee!
        const stored = { id: edited.fields._id, name: '_users', formOf } as const
        // A right that was taken away meanwhile must not come back.
        const form = await overPresent(services, stored, asOpened, edited)
        await screen.save(form, () => employeeDataSvc.updateEmployee({ ...form.fields, roles: form.permissions }))
      }),
    async deleteEmployee() {
      const { name } = screen.employee!.fields
      if (!(await screen.confirmLoss('Are you sure you want to delete this employee name and details?', 'DELETE')))
        return
      await screen.runAlone(async () => {
        const answer = await writeOnce(services, {
          what: 'The deletion',
          send: () => employeeDataSvc.deleteEmployee(name),
          check: () => arrivalOf(() => (employeeDataSvc.getEmployeeByName(name) ? undefined : 'gone'))
        })
        screen.closeEmployee()
        if (answer !== 'gone') screen.tell(JSON.stringify(answer.data.message))
      })
    }
  }
  Object.assign(screen, members)
  services.GOBACK.askBeforeLeaving(mayLeave)
}

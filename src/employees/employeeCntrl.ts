/** The shop's employees: who they are, how they sign in and what they may do. */
import type { Services } from '../core/services'
import type { CommonUtils, CommonValidationKit } from '../common/screenKit'
import type { Popover } from '../common/overlays/modalViews'
import { mayGive, mayGiveAll, mayManageProfile, rightsOfRole, type UserEntitlements } from '../common/rights'
import { arrivalOf, writeOnce } from '../common/writeOnce'
import type { Employee } from './employeeDataSvc'
import { installEmployeeDetails, type EmployeeDetailsKit } from './employeeDetails'
import { isStoredAs, type EmployeeForm } from './employeeForm'
import type { BlankEmployee } from './employeeRecords'
import type { SavedEmployee } from './employeesServerApis'
import { keepRights } from './moduleRights'
import { installNewEmployee, type NewEmployeeKit } from './newEmployee'

export interface EmployeesScreen extends CommonValidationKit, NewEmployeeKit, EmployeeDetailsKit {
  popover: Popover
  /** The blank record of new employees, and the names of the presets of rights. */
  EmpStruct?: BlankEmployee
  profiles: string[]
  /** The second step of the form on show. */
  showsPermissions: boolean
  /** What was just saved or deleted. */
  resultMessage: string
  /** Those who match the search, by first name. */
  foundEmployees(): Employee[]

  /** To the second step, unless the passwords differ. */
  leaveFields(form: EmployeeForm): void
  /** Nobody gives a profile with rights that he lacks. */
  mayChoose(form: EmployeeForm, profile: string): boolean
  /** Rights of the employee's own start from the shop's usual ones. */
  chooseProfile(form: EmployeeForm, profile: string): void
  /** What the employee may do today, whatever the form says; nothing for a new one. */
  storedRights(form: EmployeeForm): UserEntitlements
  /** To be run alone. Closes the forms when the store server has saved the employee. */
  save(form: EmployeeForm, send: () => Promise<SavedEmployee>): Promise<void>
  tell(result: string): void
}

const MESSAGE_TIME_MS = 2000

export function employeeCntrl(screen: EmployeesScreen, services: Services): void {
  const { GOBACK, commonControllerValidationSvc, employeeDataSvc, modalViews } = services
  const commonUtils = {} as CommonUtils
  commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen, commonUtils)
  installNewEmployee(screen, services)
  installEmployeeDetails(screen, services)

  GOBACK.backButtonHandle()
  screen.popover = modalViews.createPopover('Employees/employeePopOver', screen)
  screen.resultMessage = ''
  screen.profiles = []
  screen.showsPermissions = false
  void employeeDataSvc.getEmployeeElementJson().then(elements => void (screen.EmpStruct = elements?.EmpStruct))
  void employeeDataSvc.getUserProfilesJson().then(profiles => void (screen.profiles = profiles))

  screen.foundEmployees = () => {
    const text = screen.searchText.searchObj.searchField.trim().toLowerCase()
    const found = employeeDataSvc.getAllEmployees().filter(employee => matches(employee, text))
    return found.sort((one, other) => one.first_name.localeCompare(other.first_name))
  }

  screen.leaveFields = form => {
    const { password, password_again } = form.fields
    if (password === password_again) screen.showsPermissions = true
    else screen.showErrorPopUp("Password Don't Match")
  }

  screen.mayChoose = (form, profile) =>
    mayManageProfile(services.appState, profile) &&
    mayGiveAll(services.appState, employeeDataSvc.rightsOfProfile(profile), screen.storedRights(form))

  screen.chooseProfile = (form, profile) => {
    form.fields.profile = profile
    if (profile) return
    form.permissions = rightsOfRole(screen.EmpStruct?.roles[0])
    const stored = screen.storedRights(form)
    keepRights(form.permissions, (module, right) => mayGive(services.appState, stored, module, right))
  }

  screen.storedRights = ({ fields }) => {
    const stored = '_id' in fields ? employeeDataSvc.getEmployeeByName(fields.name) : undefined
    return stored ? rightsOfRole(stored.roles[0]) : {}
  }

  screen.save = async (form, send) => {
    const listed = () => employeeDataSvc.getEmployeeByName(form.fields.name)
    const revisionBefore = listed()?._rev
    // No list shows a password: of a change to that alone, the new revision is the only sign.
    const hasArrived = () => listed()?._rev !== revisionBefore && isStoredAs(form, listed())
    const check = () => arrivalOf(hasArrived).then((): SavedEmployee => ({}))
    const { ok } = await writeOnce(services, { what: 'The employee', send, check })
    if (ok === false) throw 'The store server did not save the employee.'
    screen.closeNewEmployee()
    screen.closeEmployee()
    screen.tell('Successfully Created/ Updated Employee')
  }

  screen.tell = result => commonUtils.showFlashMessage(result, MESSAGE_TIME_MS, 'resultMessage')
}

/** Their content is nearly the same in all documents: a search for "user" would find every employee. */
const NOT_SEARCHED = ['$index', '_id', '_rev', 'APP_TYPE', 'roles', 'type']

function matches(employee: Employee, text: string): boolean {
  return Object.entries(employee).some(
    ([field, value]) => !NOT_SEARCHED.includes(field) && String(value).toLowerCase().includes(text)
  )
}

/**
 * The employees of the session's app type in memory, fed by replication. A call to the store
 * server alters nothing here; the list follows when the changed document arrives.
 */
import type { Services } from '../core/services'
import type { HttpReply } from '../common/restClient'
import { fillGaps } from '../people/fillGaps'
import type { PouchDbItem } from '../store-link/databases/documentCollection'
import type { TendrikElements } from '../store-link/serverRecords'
import { ADMIN_PROFILE, type UserEntitlements } from '../common/rights'
import type { EditedEmployee, EmployeeDocument, EmployeeFields, NewEmployee } from './employeeRecords'
import type { SavedEmployee } from './employeesServerApis'

/** The document and its position `$index`. */
export type Employee = PouchDbItem<EmployeeDocument>

export interface EmployeeDataSvc {
  /** The same array for good; reading it in a template or computed follows its changes. */
  getAllEmployees(): readonly Employee[]
  getEmployeeByName(loginName: string): Employee | undefined
  /** The same, for the `employee_id` of a sale. */
  getLoggedInEmployee(loginName: string): Employee | undefined
  /** @unused An empty record for a name that the shop doesn't have. */
  getEmployeeDetailsByName(loginName: string): Partial<Employee>
  getEmployeeElementJson(): Promise<TendrikElements['EmployeeElements']>
  getUserProfilesJson(): Promise<string[]>
  rightsOfProfile(profile: string): UserEntitlements
  createEmployee(employee: NewEmployee): Promise<SavedEmployee>
  updateEmployee(employee: EditedEmployee): Promise<SavedEmployee>
  deleteEmployee(loginName: string): Promise<HttpReply<{ message: string }>>
}

export function employeeDataSvc(services: Services): EmployeeDataSvc {
  const { appState, configDataSvc, employeesServerApis, pouchChangesEventHelper, pouchPreChangesHelper } = services
  const employees = pouchChangesEventHelper.createCollection<EmployeeDocument>()
  const byName = (loginName: string) => employees.get(`org.couchdb.user:${loginName}`)

  pouchPreChangesHelper.listenToUsersDBChanges<EmployeeDocument>({
    handle({ id, doc, isRemoved }) {
      if (isRemoved || doc.deleted) employees.remove(id)
      // Store servers of several app types may share one users database.
      else if (employees.get(id) || doc.APP_TYPE === appState.appType) employees.put(doc)
    },
    reset() {
      employees.clear()
      employees.raiseVersion()
    },
    batchDone: () => employees.raiseVersion()
  })

  const isAdministrator = ({ name }: EmployeeFields) => name === 'admin' || name === `admin_${appState.appType}`

  return {
    getAllEmployees: () => employees.list,
    getEmployeeByName: byName,
    getLoggedInEmployee: byName,
    getEmployeeDetailsByName: loginName => byName(loginName) ?? {},
    getEmployeeElementJson: async () => configDataSvc.getTendrikElement('EmployeeElements'),
    getUserProfilesJson: async () => Object.keys(configDataSvc.getTendrikElement('tendrikProfiles') ?? {}),
    rightsOfProfile: profile => configDataSvc.getTendrikElement('tendrikProfiles')?.[profile] ?? {},
    createEmployee: async employee => employeesServerApis.createEmployeeApi(withoutGaps(employee)),
    async updateEmployee(employee) {
      if (isAdministrator(employee) && employee.profile !== ADMIN_PROFILE) throw 'Admin Role cannot be changed.'
      return employeesServerApis.updateEmployeeApi(withoutGaps(employee))
    },
    deleteEmployee: loginName => employeesServerApis.deleteEmployeeApi(loginName)
  }
}

const withoutGaps = <Record extends EmployeeFields>(employee: Record): Record =>
  fillGaps(employee, { email: '' }, value => value === undefined || value === null)

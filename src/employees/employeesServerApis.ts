/** The store server's calls about employees. The changed document comes back by replication. */
import type { Services } from '../core/services'
import { call, restClient, textOfBody, type HttpReply, type RestClient } from '../common/restClient'
import type { EditedEmployee, NewEmployee } from './employeeRecords'

/** `ok` false: the store server changed nothing. */
export interface SavedEmployee {
  ok?: boolean
}

/** All three calls have one address; the server's map names it without a call. */
const EMPLOYEES = 'employees/'
const behindName = (name: string) => `/${encodeURIComponent(name)}`

const calls = {
  createEmployeeApi: call<NewEmployee, SavedEmployee>('POST', EMPLOYEES, { fails: textOfBody }),
  updateEmployeeApi: call<EditedEmployee, SavedEmployee>('PUT', EMPLOYEES, {
    path: ({ name }: EditedEmployee) => behindName(name),
    fails: textOfBody
  }),
  deleteEmployeeApi: call<string, HttpReply<{ message: string }>>('DELETE', EMPLOYEES, {
    path: behindName,
    sends: () => undefined,
    resolves: 'reply',
    fails: textOfBody
  })
}

export type EmployeesServerApis = RestClient<typeof calls>

export function employeesServerApis(services: Services): EmployeesServerApis {
  return restClient(services, calls)
}

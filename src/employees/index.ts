/*
 * Gathers the factories of the employees' services and controller for registration, and merges the
 * services' types into the shared `Services` interface.
 */
import type { ServicesOf } from '../core/services'
import { employeeCntrl } from './employeeCntrl'
import { employeeDataSvc } from './employeeDataSvc'
import { employeesServerApis } from './employeesServerApis'

export const services = { employeeDataSvc, employeesServerApis }

export const controllers = { employeeCntrl }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}

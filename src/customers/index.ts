/*
 * Gathers the factories of the customer services and the screen's controller for registration, and
 * merges the services' types into the shared Services interface, so other code can take them from
 * there.
 */
import type { ServicesOf } from '../core/services'
import { customerControllerCommonSvc } from './customerControllerCommonSvc'
import { customerDataSvc } from './customerDataSvc'
import { CustomersCntrlr } from './CustomersCntrlr'
import { customersServerApis } from './customersServerApis'
import { formatElementDocSvc } from './formatElementDocSvc'

export const services = { customerControllerCommonSvc, customerDataSvc, customersServerApis, formatElementDocSvc }

export const controllers = { CustomersCntrlr }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}

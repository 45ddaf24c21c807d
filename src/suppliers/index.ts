/*
 * Names the supplier services and the controller for the rest of the program, and merges the
 * services' types into the shared `Services` interface that factories receive.
 */
import type { ServicesOf } from '../core/services'
import { supplierControllerCommonSvc } from './supplierControllerCommonSvc'
import { supplierDataSvc } from './supplierDataSvc'
import { SuppliersCntrlr } from './SuppliersCntrlr'
import { supplierServerApis } from './supplierServerApis'

export const services = { supplierControllerCommonSvc, supplierDataSvc, supplierServerApis }

export const controllers = { SuppliersCntrlr }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}

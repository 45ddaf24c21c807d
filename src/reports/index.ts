/*
 * Gathers the report services and the controllers of the report screens in two records, under the
 * names by which the rest of the program knows them. The type of the services is derived from
 * their record and merged into the core `Services`, so that a service added to the record is also
 * known to the code that takes `Services`.
 */
import type { ServicesOf } from '../core/services'
import { chartLibrary } from './charts/chartLibrary'
import { expensesDataSvc } from './expenses/expensesDataSvc'
import { expensesServerApis } from './expenses/expensesServerApis'
import { gstr1 } from './exports/gstr1'
import { reportsDownloadServerApis } from './exports/reportsDownloadServerApis'
import { iHomeCntrlr, iotHomeCntrlr } from './remote/homeControllers'
import { iotReportsCntrlr } from './remote/iotReportsCntrlr'
import { listControllers } from './remote/listControllers'
import { reportDataSvc } from './reportDataSvc'
import { ReportsCntrlr } from './ReportsCntrlr'
import { reportsServerApis } from './reportsServerApis'
import { stockExpiryRep, stockInventory } from './stock/batchLists'
import { inventoryRep } from './stock/inventoryRep'

export const services = {
  chartLibrary,
  expensesDataSvc,
  expensesServerApis,
  gstr1,
  inventoryRep,
  reportDataSvc,
  reportsDownloadServerApis,
  reportsServerApis,
  stockExpiryRep,
  stockInventory
}

/**
 * The list controllers are spread last, so one with the name of an earlier entry would replace it.
 */
export const controllers = { ReportsCntrlr, iHomeCntrlr, iotHomeCntrlr, iotReportsCntrlr, ...listControllers }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}

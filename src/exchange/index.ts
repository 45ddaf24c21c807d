import { exportImportDataSvc } from './exportImportDataSvc'
import { quorvCommonSvc } from './quorvCommonSvc'
import { quorvSSESvc } from './quorvSSESvc'

export const services = { exportImportDataSvc, quorvCommonSvc, quorvSSESvc }

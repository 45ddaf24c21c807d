import type { Controller } from '../app/controllers'
import { exportImportDataSvc } from './exportImportDataSvc'
import { quorvCommonSvc } from './quorvCommonSvc'
import { quorvSSESvc } from './quorvSSESvc'

export const services = { exportImportDataSvc, quorvCommonSvc, quorvSSESvc }

export const controllers: Record<string, Controller> = {}

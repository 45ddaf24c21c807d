import type { Controller } from '../app/controllers'
import { salesDataSvc } from './salesDataSvc'
import { salesServerApis } from './salesServerApis'

export const services = { salesDataSvc, salesServerApis }

export const controllers: Record<string, Controller> = {}

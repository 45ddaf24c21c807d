import type { Controller } from '../app/controllers'
import { customerDataSvc } from './customerDataSvc'
import { customersServerApis } from './customersServerApis'
import { formatElementDocSvc } from './formatElementDocSvc'

export const services = { customerDataSvc, customersServerApis, formatElementDocSvc }

export const controllers: Record<string, Controller> = {}

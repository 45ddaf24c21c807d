import type { Controller } from '../app/controllers'
import { customerControllerCommonSvc } from './customerControllerCommonSvc'
import { customerDataSvc } from './customerDataSvc'
import { CustomersCntrlr } from './CustomersCntrlr'
import { customersServerApis } from './customersServerApis'
import { formatElementDocSvc } from './formatElementDocSvc'

export const services = { customerControllerCommonSvc, customerDataSvc, customersServerApis, formatElementDocSvc }

export const controllers: Record<string, Controller> = { CustomersCntrlr }

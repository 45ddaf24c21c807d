import type { Controller } from '../app/controllers'
import { itemsCommonDataSvc } from './itemsCommonDataSvc'
import { itemsServerApis } from './itemsServerApis'

export const services = { itemsCommonDataSvc, itemsServerApis }

export const controllers: Record<string, Controller> = {}

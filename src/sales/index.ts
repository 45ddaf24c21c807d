import type { Controller } from '../app/controllers'
import { salesTakeAwayCommonSvc } from './completion/salesTakeAwayCommonSvc'
import { SalesCntrlr } from './SalesCntrlr'

export const services = { salesTakeAwayCommonSvc }

export const controllers: Record<string, Controller> = { SalesCntrlr }

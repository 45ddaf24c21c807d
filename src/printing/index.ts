import type { ServicesOf } from '../core/services'
import { printHelperSvc } from './printHelperSvc'
import { receiptCommon } from './receipt/receiptCommon'
import { pushedPrintJobs } from './pushedPrintJobs'

export const services = { pushedPrintJobs, printHelperSvc, receiptCommon }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}

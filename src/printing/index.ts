/*
 * Gathers the printing services in one object and merges their types into the shared `Services`
 * interface, so that other code reaches them through `services`.
 */
import type { ServicesOf } from '../core/services'
import { html2PdfSvc } from './mail/html2PdfSvc'
import { printHelperSvc } from './printHelperSvc'
import { pushedPrintJobs } from './pushedPrintJobs'
import { receiptCommon } from './receipt/receiptCommon'
import { serialPortSvc } from './serialPortSvc'

export const services = { html2PdfSvc, printHelperSvc, pushedPrintJobs, receiptCommon, serialPortSvc }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}

/*
 * Gathers the services of this folder in one object and merges their types into the shared
 * `Services` interface. The types are derived from the object, so it alone lists the members.
 */
import type { ServicesOf } from '../core/services'
import { computeUtils } from './computeUtils'
import { recQuerySvc } from './recQuerySvc'
import { reportCommon } from './reportCommon'
import { saleRecvHelper } from './saleRecvHelper'
import { salesQuerySvc } from './salesQuerySvc'
import { transactionIndex } from './transactionIndex/transactionIndex'
import { transQuerySvc } from './transQuerySvc'

export const services = {
  saleRecvHelper,
  transQuerySvc,
  computeUtils,
  recQuerySvc,
  reportCommon,
  salesQuerySvc,
  transactionIndex
}

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}

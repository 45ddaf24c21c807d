import { printHelperSvc } from './printHelperSvc'
import { receiptCommon } from './receipt/receiptCommon'

export const services = { printHelperSvc, receiptCommon }

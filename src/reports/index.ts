import { computeUtils } from './computeUtils'
import { recQuerySvc } from './recQuerySvc'
import { reportCommon } from './reportCommon'
import { salesQuerySvc } from './salesQuerySvc'
import { transactionIndex } from './transactionIndex/transactionIndex'

export const services = { computeUtils, recQuerySvc, reportCommon, salesQuerySvc, transactionIndex }
